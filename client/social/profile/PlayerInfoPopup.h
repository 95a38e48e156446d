/*
 * Declares a window that is built in two steps: SetupWindow takes the uid, and OnProfile later
 * supplies the profile from which the labels and buttons are filled. describe() registers the
 * widgets and the tap handlers, while uid and `profile` are plain state that the private methods
 * share.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/ui/kit/NoxPopup.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/text/Label.h"

namespace Hux::Zentro {
// Declarations are enough here, because the header holds these types just through shared_ptr.
struct Alliance;
struct UserProfile;
}  // namespace Hux::Zentro

// The profile of a player. On their own profile, players can change their name and portrait, or switch to the other
// faction. PromptUtils opens it with the player's uid.
class PlayerInfoPopup : public NoxPopup {
 public:
  void SetupWindow() override;
  void WindowReEntry() override;
  void AddGear(const std::string& gearId);  // adds a line to the list of gear

  static void describe(auto& type) {
    using Self = PlayerInfoPopup;
    Fields<&Self::PlayerName, &Self::PlayerID, &Self::League, &Self::Language, &Self::PlayerLevel,
           &Self::BuildingHeader, &Self::BuildingValue, &Self::ScoreValue, &Self::ServerTime, &Self::AllianceName,
           &Self::AllianceRank, &Self::AllianceIcon, &Self::PlayerProfile, &Self::SwitchUser, &Self::LoadSpinner,
           &Self::Details, &Self::EditName, &Self::EditPortrait, &Self::MailButton, &Self::InviteButton,
           &Self::ViewAllianceButton, &Self::Alliance, &Self::GearGrid, &Self::gridItem>(type);
    // The name is a string of its own, so renaming the method doesn't change what it is registered
    // as.
    type.method("OnName", &Self::OnName);
    type.method("OnPortrait", &Self::OnPortrait);
    type.method("OnMail", &Self::OnMail);
    type.method("OnInvite", &Self::OnInvite);
    type.method("OnAlliance", &Self::OnAlliance);
  }

 private:
  template <class T>
  using Ref = engine::Ref<T>;
  using SceneObject = engine::SceneObject;
  using Profile = std::shared_ptr<Hux::Zentro::UserProfile>;

  // Gives a meaningful answer once SetupWindow has stored the uid.
  bool IsOwn() const;
  void SetupSwitchUser();
  void OnProfile(const std::string& error, const Profile& loaded);
  void ShowPortrait();
  // Needs a loaded profile, as does InitButtons, which it calls.
  void Refresh();
  void ShowAlliance(const std::shared_ptr<Hux::Zentro::Alliance>& alliance);
  void InitButtons();
  void UpdateServerTime();
  void OnRenamed(const std::string& name);

  void OnName();
  void OnPortrait();
  void OnMail();
  void OnInvite();
  void OnAlliance();

  Ref<toolkit::Label> PlayerName, PlayerID, League, Language, PlayerLevel, BuildingHeader, BuildingValue, ScoreValue,
      ServerTime, AllianceName, AllianceRank;
  Ref<toolkit::Widget> AllianceIcon;
  Ref<Hux::UITextureRef> PlayerProfile;
  // gridItem is the template that AddGear copies into GearGrid.
  Ref<SceneObject> SwitchUser, LoadSpinner, Details, EditName, EditPortrait, MailButton, InviteButton,
      ViewAllianceButton, Alliance, GearGrid, gridItem;
  std::int64_t uid = 0;
  Profile profile;  // null until loaded
};
