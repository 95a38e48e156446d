/*
 * Declares the component for one slot in a lobby. FrayLobbyPopup creates it from a template, binds
 * it to a squad and feeds it parties. The widgets come in through the described fields, and the
 * click handlers through their registered names.
 */
#pragma once

#include <string>

#include "client/modes-extra/vivu/FrayData.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/controls/Button.h"
#include "toolkit/text/Label.h"

namespace Vivu {

class FrayLobbyPopup;

// One of a lobby's six slots: the player in it, and the actions that it offers.
class FrayLobbyPlayer : public engine::Component {
 public:
  // Binds the slot to its popup and squad. Until then, OnUpdate does nothing.
  void InitByMaster(FrayLobbyPopup& owner, enFraySquad squad);
  void AssignOrUpdateParty(const FrayPartyData& party);  // takes effect in the next update

  bool HavePartyPlayerAssigned() const { return partyAssigned.HasPlayer(); }
  bool HavePartyArmy() const { return partyAssigned.HasArmy(); }

  static void describe(auto& type) {
    using Slot = FrayLobbyPlayer;
    Fields<&Slot::LabelName, &Slot::ButtonAddBot, &Slot::ButtonSetArmy, &Slot::ButtonDropKick, &Slot::LabelDropKick,
           &Slot::TextureRefCommanderPortrait, &Slot::Free>(type);
    // The names are plain strings, so renaming a handler in C++ does not change them.
    type.method("OnClickMainPortrait", &Slot::OnClickMainPortrait);
    type.method("OnClickSetArmy", &Slot::OnClickSetArmy);
    type.method("OnClickDropKick", &Slot::OnClickDropKick);
    type.method("OnClickTestBotJoin", &Slot::OnClickTestBotJoin);
  }

 protected:
  void OnUpdate() override;

 private:
  void RefreshWidgets();
  void FreshenButtonState();
  void OnClickMainPortrait();
  void OnClickSetArmy();
  void OnClickDropKick();
  void OnClickTestBotJoin();
  bool IsOwn() const;

  engine::Ref<toolkit::Label> LabelName, LabelDropKick;
  engine::Ref<toolkit::Button> ButtonAddBot, ButtonSetArmy, ButtonDropKick;
  engine::Ref<Hux::UITextureRef> TextureRefCommanderPortrait;
  engine::Ref<engine::SceneObject> Free;

  // Null until InitByMaster.
  engine::Ref<FrayLobbyPopup> ownerPopup;
  // The squad that a click on the slot asks to join. The position within it is not sent.
  enFraySquad squadAssigned = SQUAD_Unassigned;
  FrayPartyData partyAssigned;  // has no player while the slot is free
  // Starts as true, so that a slot is drawn as free before any party arrives.
  bool flagUiStateDirty = true;
};

}  // namespace Vivu
