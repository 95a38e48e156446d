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
struct AllianceMember;
}

// What every screen that shows a player or an alliance leads to.
struct PromptUtils {
  using Buttons = std::vector<ContextMenuView::ButtonProperties>;
  struct Properties {
    bool fetch = true;          // asks the backend for a base that the map does not have yet
    bool showChat = true;
    bool showFindOnMap = true;  // only members of the player's alliance can be found
    bool aveMode = false;       // on the islands, not at home
  };

  // ---- What can be done with a player, under his name. Nothing opens for the player of this device, or for who is
  // unknown.
  static void ShowPlayerContextMenu(std::int64_t uid) { ShowPlayerContextMenu(uid, Properties()); }
  static void ShowPlayerContextMenu(std::int64_t uid, const Properties& props);
  static void ShowPlayerContextMenu(std::int64_t uid, Buttons buttons);  // these; for anybody
  static void ShowPlayerAllianceListContextMenu(std::int64_t uid);       // a member of the player's own alliance
  static void ShowPlayerChatContextMenu(std::int64_t uid, const SocialActivity::Message& message,
                                        const Properties& props);        // who has said that

  // ---- The ranks of its members. The player is asked before what cannot be taken back.
  static void MakeLeader(const Hux::Zentro::AllianceMember& member);
  static void PromoteAllianceMember(std::int64_t uid, std::string_view rank);
  static void DemoteAllianceMember(std::int64_t uid, std::string_view rank);
  static void KickAllianceMember(std::int64_t uid);

  static void StartPrivateChat(std::int64_t uid);

  // ---- Where a player lives
  static HexPos GetMemberPos(std::int64_t uid);  // HexPos::Invalid when his base is not known
  static void CenterOnMember(std::int64_t uid, const Properties& props);

  // ---- Screens
  static void ShowPlayerInfoPopup(std::int64_t uid);
  static void ShowAllianceInfoPopup(std::int64_t aid, const Hux::Action<>& onClosed = {});
  static void ShowInventoryPopup(
      const std::shared_ptr<BuildingData>& building);  // what the player has, from his storage
};
