/*
 * Declares the window for one lobby along with the rows of its battlefield list. Slots query the
 * popup for shared state and call it to join, leave or set an army. The popup keeps a pointer to
 * the manager's lobby and two dirty flags, one for data to be taken over and one for widgets to be
 * redrawn. One flag per kind of request tells whether it is still pending.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/modes-extra/vivu/FrayLobbyPlayer.h"
#include "client/modes-extra/vivu/FrayManager.h"
#include "client/modes-extra/vivu/FrayRows.h"
#include "client/ui/kit/NoxPopup.h"
#include "toolkit/controls/Toggle.h"

namespace Vivu {

struct FrayLobbyMapListScrollItem : engine::Component {
  engine::Ref<toolkit::Label> LabelMapName;
  engine::Ref<engine::SceneObject> SelectionBorder;

  static void describe(auto& type) {
    Fields<&FrayLobbyMapListScrollItem::LabelMapName, &FrayLobbyMapListScrollItem::SelectionBorder>(type);
  }
};

// Shows a lobby: its two squads, the battlefield, and the button that leads to the battle.
class FrayLobbyPopup : public NoxPopup {
 public:
  struct InitInfo {
    std::string uuidFrayId;
  };
  // The id is all that the window is given; SetupWindow reads it back and gets the rest from the
  // manager.
  static Hux::WindowInfoPtr Open(const std::string& uuidFrayId) { return Show<FrayLobbyPopup>(InitInfo{uuidFrayId}); }

  void SetupWindow() override;
  void TeardownWindow() override;

  // ---- Used by the slots
  const FrayLobbyData* LobbyData() const { return lobbyData.get(); }  // null: not known yet
  // This and the next two queries are false while the lobby is unknown.
  bool IsLocalPlayerTheSponsor() const;
  bool IsLocalPlayerParticipant() const;
  bool IsPlayerParticipating(std::int64_t uidPlayer) const;
  bool AreAllPartiesReady() const;
  bool IsDropKickExpired() const { return flagDropKickExpired; }
  // Whether a request is pending, which blocks input. The regular fetches of the lobby data count, too.
  bool HavePendingNetworkOperations() const {
    // Excludes flagClickedEnterScuffleStillWaiting, which lasts beyond its request until the lobby
    // changes state.
    return flagPendingNet_LobbyFetch || flagPendingNet_AttemptAddPlayerToFray || flagPendingNet_SetPlayerArmy ||
           flagPendingNet_SetSelectedMap || flagPendingNet_AttemptDropKickFrayer;
  }

  // ---- Further state
  bool AllowInput() const { return !HavePendingNetworkOperations(); }
  bool IsLocalPlayerMemberOfFray() const { return IsLocalPlayerParticipant(); }
  bool IsSquadFilled(enFraySquad squad) const;
  // True during the battle only, and false again once it has finished.
  bool IsScuffleBegun() const { return lobbyData && lobbyData->frayLifecycle == FRAYLIFE_Mayhem; }
  bool IsScufflePending() const {
    // Covers the whole wait: from the click until the data shows the starting state, and then that
    // state itself.
    return flagClickedEnterScuffleStillWaiting || (lobbyData && lobbyData->frayLifecycle == FRAYLIFE_Starting);
  }

  // ---- Changing the lobby
  // Asks for a slot in the squad. The backend decides which one the player gets.
  void AttemptIncludePlayerInSquad(std::int64_t uidPlayer, enFraySquad squad, Hux::Action<bool> onJoined = {});
  // Joins with a test bot and then sends its fake army.
  void AttemptJoinBotToSquad(enFraySquad squad);
  // Opens the selection for the local player. For another uid, it sends the fake army of a test
  // bot.
  void PartyWantsToSetArmy(std::int64_t uidPlayer);
  // Serves both for leaving and for kicking; the uid tells them apart. Refused after the deadline.
  void DropKickFrayer(std::int64_t uidPlayer);

  static void describe(auto& type) {
    using Popup = FrayLobbyPopup;
    Fields<&Popup::ToggleAllyOnly, &Popup::LabelFrayId, &Popup::LabelDropWindow, &Popup::LabelDropTimer,
           &Popup::ButtonScuffle, &Popup::LabelScuffle, &Popup::ButtonJoinTeamA, &Popup::ButtonJoinTeamB,
           &Popup::ButtonDisband, &Popup::SpinnerNetOps, &Popup::GridMapListItems, &Popup::TablePartiesA,
           &Popup::TablePartiesB, &Popup::MapTemplate, &Popup::PartyTemplate>(type);
    type.method("OnClickStartScuffle", &Popup::OnClickStartScuffle);
    type.method("OnClickJoinTeamA", &Popup::OnClickJoinTeamA);
    type.method("OnClickJoinTeamB", &Popup::OnClickJoinTeamB);
    type.method("OnClickDisband", &Popup::OnClickDisband);
  }

 protected:
  void OnUpdate() override;

 private:
  using Slots = std::vector<engine::Ref<FrayLobbyPlayer>>;
  // Counted in calls of DoLobbyFetchIfNeeded, so the interval depends on the frame rate: about 4
  // seconds at 60 frames per second.
  static constexpr int FETCH_DELAY_TICKS = 240;
  // Two minutes, added to the creation time of the lobby, which is in milliseconds as well.
  static constexpr std::int64_t DURATION_DropKickSecs = 120'000;  // in milliseconds

  // ---- Lobby data
  void UpdateLobbyData();  // called in each frame, even while another popup covers this one and pauses OnUpdate
  void DoLobbyFetchIfNeeded();
  void OnLobbyFetched(bool hasSucceeded);
  void OnLobbyInfoChanged(const std::string& uuidFrayId);
  void UpdateDropKickTimer();
  // False for an unknown lobby, so a negated check needs lobbyData tested separately if that
  // matters.
  bool IsForming() const { return lobbyData && lobbyData->frayLifecycle == FRAYLIFE_Forming; }

  // ---- Rendering
  void SetupBiomeAndMapListData();
  Slots MakeSlots(engine::SceneObject& table, const char* name, enFraySquad squad);
  void ApplyLobbyData();
  void FreshenButtonState();
  void RebuildMapScrollList();
  void ShowScuffle(const char* label, bool isEnabled);

  // ---- Player actions
  void OnClickStartScuffle();
  void OnScuffleRequested(bool hasSucceeded);
  void GoToBattle(bool isWatching);
  void OnClickJoinTeamA();
  void OnClickJoinTeamB();
  void OnClickDisband();
  void OnBiomeSelectClick(engine::SceneObject* row);
  void OnWarPartySelected(const std::string& err, const SelectedFrayWarPartyInfo* infoWarParty);
  void SendArmy(std::int64_t uidPlayer, const SelectedFrayWarPartyInfo& infoWarParty);
  void SendArmyOfTestBot(std::int64_t bot);
  std::int64_t HackABot();
  // Sets the flag, and returns a callback that clears it.
  Hux::Action<bool> BeginRequest(bool FrayLobbyPopup::*flag);

  engine::Ref<toolkit::Toggle> ToggleAllyOnly;
  engine::Ref<toolkit::Label> LabelFrayId, LabelDropWindow, LabelDropTimer, LabelScuffle;
  engine::Ref<toolkit::Button> ButtonScuffle, ButtonJoinTeamA, ButtonJoinTeamB, ButtonDisband;
  engine::Ref<engine::SceneObject> SpinnerNetOps, GridMapListItems, TablePartiesA, TablePartiesB;
  engine::Held<engine::SceneObject> MapTemplate, PartyTemplate;

  std::string uuidFrayId;
  // Stays null if SetupWindow finds no manager.
  FrayManager* mgrFray = nullptr;
  // Replaced only in UpdateLobbyData. Null before the first data and after the manager has lost
  // the lobby; flagDidOnceHaveLobby helps to tell these apart.
  FrayManager::Lobby lobbyData;
  bool flagSetupComplete = false;
  bool flagUiStateDirty = false;
  // Set by fetches and change notices. UpdateLobbyData clears it and sets flagUiStateDirty in
  // turn.
  bool flagLobbyInfoDirty = false;
  bool flagDidOnceHaveLobby = false;
  bool flagAlreadyToastedLossOfLobby = false;
  int cntNextLobbyFetch = -1;  // frames until the next fetch
  bool flagPendingNet_LobbyFetch = false;
  bool flagPendingNet_AttemptAddPlayerToFray = false;
  bool flagPendingNet_SetPlayerArmy = false;
  bool flagPendingNet_SetSelectedMap = false;
  bool flagPendingNet_AttemptDropKickFrayer = false;
  // Set by the click on the start button. Cleared by a refusal, or when the lobby is no longer
  // forming.
  bool flagClickedEnterScuffleStillWaiting = false;
  std::int64_t tymDropKickExpires = -1;  // in milliseconds; -1: not known yet
  // Starts at a value that no running countdown has, so the first one is shown even if it is 0.
  std::int64_t shownSeconds = -1;
  bool flagDropKickExpired = false;
  std::vector<std::int32_t> listHackAvailableBotIds;  // uids for test bots
  std::vector<std::string> listMapScrollEntries;      // names of battlefields
  // Optional because it can't be built before SetupWindow, which passes in the grid, the template
  // and the click handler.
  std::optional<FrayRows<FrayLobbyMapListScrollItem>> mapRows;
  std::string selectedMapName;
  // The index in each list matches the party: 0 is partyA, 2 is partyC.
  Slots listPartyWidgetsA_Eastmarchs, listPartyWidgetsB_Westmarchs;
};

}  // namespace Vivu
