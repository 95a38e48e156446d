#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/ui/kit/ContextMenuView.h"

namespace SocialActivity {
struct Message;
}
struct BuildingData;
struct HexPos;

namespace Hux::Zentro {
struct Alliance;
struct AllianceMember;
}  // namespace Hux::Zentro

// The menus and windows that open from any screen showing a player or an alliance. Menus about a player have the
// player's name as their title, and don't open for an unknown player. Asks for confirmation before anything that can't
// be undone.
struct PromptUtils {
  using Buttons = std::vector<ContextMenuView::ButtonProperties>;
  struct Properties {
    bool fetch = true;  // fetches the alliance's bases if the player's base is not on the map yet
    bool showChat = true;
    bool showFindOnMap = true;  // only members of the player's alliance can be found
    bool aveMode = false;       // on the islands instead of the continent
  };

  // ---- Player menus
  // Does nothing for the local player.
  static void ShowPlayerContextMenu(std::int64_t uid) { ShowPlayerContextMenu(uid, Properties()); }
  static void ShowPlayerContextMenu(std::int64_t uid, const Properties& props);  // does nothing for the local player
  static void ShowPlayerContextMenu(std::int64_t uid, Buttons buttons);          // shows only these buttons
  static void ShowPlayerAllianceListContextMenu(std::int64_t uid);  // opens the menu for a player in a member list
  // Opens the menu for the sender of `message`.
  static void ShowPlayerChatContextMenu(std::int64_t uid, const SocialActivity::Message& message,
                                        const Properties& props);

  // ---- Alliance ranks
  static void MakeLeader(const Hux::Zentro::AllianceMember& member);
  static void PromoteAllianceMember(std::int64_t uid, std::string_view rank);
  static void DemoteAllianceMember(std::int64_t uid, std::string_view rank);
  static void KickAllianceMember(std::int64_t uid);

  // ---- Chat
  static void StartPrivateChat(std::int64_t uid);
  static void OnPrivateChannelReady(const std::string& channelId);             // shows the channel in the chat
  static void BlockChatUser(std::int64_t uid, const std::string& playerName);  // asks for confirmation
  static void ReportChatMessage(const SocialActivity::Message& message);

  // ---- Finding players
  static HexPos GetMemberPos(std::int64_t uid);  // HexPos::Invalid if their base is unknown
  static void CenterOnMember(std::int64_t uid, const Properties& props);

  // ---- Screens
  static void ShowPlayerInfoPopup(std::int64_t uid);
  static void ShowAllianceInfoPopup(std::int64_t aid, const Hux::Action<>& onClosed = {});
  static void ShowAllianceMemberList(const Hux::Zentro::Alliance& alliance);  // best rank first
  static void ShowItemRequestPopup(const Hux::Action<>& onRequested);
  // Lets the player choose one of these textures. The callback gets its index, or -1 if the player has chosen none.
  static void ShowIconMenu(const std::vector<std::string>& icons, const Hux::Action<int>& onChosen);
  static void ShowIconMenu(const std::vector<std::string>& icons, const std::vector<engine::Color>& colors,
                           const Hux::Action<int>& onChosen);
  // Shows the player's items. `building`: the storage that was tapped.
  static void ShowInventoryPopup(const std::shared_ptr<BuildingData>& building);
};
