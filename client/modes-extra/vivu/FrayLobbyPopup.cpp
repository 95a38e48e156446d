/*
 * Runs the window of one lobby, from the fetching of its data to the start of the battle.
 * UpdateLobbyData fetches at intervals and, once flagLobbyInfoDirty is set, takes the lobby from
 * the manager and sets flagUiStateDirty; OnUpdate then redraws the slots, buttons and map list.
 * Player actions go to the manager as requests, most of them through BeginRequest, whose flag
 * blocks further input until the answer. The window doesn't edit the lobby data itself: results
 * show up when the manager has new data. SetupWindow has to finish before OnUpdate does anything.
 */
#include "client/modes-extra/vivu/FrayLobbyPopup.h"

#include <algorithm>
#include <array>
#include <utility>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/combat/session/CombatManager.h"
#include "client/core/runtime/Time.h"
#include "client/rules/MapConfigManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "engine/core/SetIfChanged.h"

namespace Vivu {

REGISTER_CLASS(FrayLobbyMapListScrollItem, engine::Component);
REGISTER_CLASS(FrayLobbyPopup, NoxPopup);

// Both ends are included, which makes nine bots.
static constexpr std::int32_t kFirstTestBot = 1011109, kLastTestBot = 1011117;  // uids

// ---- Setup

void FrayLobbyPopup::SetupWindow() {
  SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal, "");
  NoxPopup::SetupWindow();
  ToggleAllyOnly->SetEnabled(false);
  LabelDropWindow->SetText("ID_UI_FRAY_LOBBY_DROP_ALLOW");
  LabelDropTimer->SetText("-:-");
  // ButtonScuffle stays disabled until FreshenButtonState knows the state of the lobby.
  for (const auto& button : {ButtonScuffle, ButtonJoinTeamA, ButtonJoinTeamB}) button->SetEnabled(false);
  mgrFray = FrayManager::GetInstance();
  // Leaves flagSetupComplete false, so OnUpdate never reaches mapRows, which is still empty.
  if (!mgrFray) return;  // no game is running

  uuidFrayId = InitData<InitInfo>().uuidFrayId;
  LabelFrayId->SetText(uuidFrayId);
  SetupBiomeAndMapListData();
  for (std::int32_t bot = kFirstTestBot; bot <= kLastTestBot; ++bot) listHackAvailableBotIds.push_back(bot);
  mapRows.emplace(*GridMapListItems, MapTemplate,
                  Hux::Action<engine::SceneObject*>(this, &FrayLobbyPopup::OnBiomeSelectClick));
  listPartyWidgetsA_Eastmarchs = MakeSlots(*TablePartiesA, "PartyWidget_A{}", SQUAD_Left_Eastmarch);
  listPartyWidgetsB_Westmarchs = MakeSlots(*TablePartiesB, "PartyWidget_B{}", SQUAD_Right_Westmarch);
  // TeardownWindow removes this handler again; otherwise the manager would go on calling a closed
  // window.
  mgrFray->onFrayLobbyChanged += {this, &FrayLobbyPopup::OnLobbyInfoChanged};
  Listen(NoxTimeManager::Instance().OnUpdate, &FrayLobbyPopup::UpdateLobbyData);
  // Marks everything as dirty, so that a lobby which the manager already has is shown without
  // waiting for the fetch.
  flagSetupComplete = flagUiStateDirty = flagLobbyInfoDirty = true;
  DoLobbyFetchIfNeeded();
}

void FrayLobbyPopup::TeardownWindow() {
  NoxPopup::TeardownWindow();
  // The manager is null if the setup ended early.
  if (mgrFray) mgrFray->onFrayLobbyChanged -= {this, &FrayLobbyPopup::OnLobbyInfoChanged};
}

// Lists the available battlefields, under the names that the lobbies use.
void FrayLobbyPopup::SetupBiomeAndMapListData() {
  static constexpr std::pair<const char*, const char*> kBiomeNames[] = {
      {"Jungle", "Jungle"}, {"Twist", "Twist"},   {"4Lane", "Lanes"},      {"Mountain", "Mountain"},
      {"River", "River"},   {"Plains", "Plains"}, {"Blank", "Playground"}, {"JungleClassic", "Classic"}};
  for (const auto& [key, name] : kBiomeNames) {
    // Skips battlefields that the configuration lacks. The key is used for this check only:
    // "4Lane" is looked up, but "Lanes" is listed and sent.
    if (WylCombatSim::MapConfigManager::Biomes().Find(key)) listMapScrollEntries.emplace_back(name);
  }
  // Makes the order independent of the table: Classic comes first, and Plains before Playground.
  std::ranges::sort(listMapScrollEntries);
}

FrayLobbyPopup::Slots FrayLobbyPopup::MakeSlots(engine::SceneObject& table, const char* name, enFraySquad squad) {
  constexpr int IDX_PartyWidget_MAX = 3;
  Slots slots;
  for (int i = 0; i < IDX_PartyWidget_MAX; ++i) {
    engine::SceneObject* slot = UIHelper::AddChild(&table, PartyTemplate);
    // Puts the index into the name, so "PartyWidget_A{}" gives PartyWidget_A0 to PartyWidget_A2.
    // The format is a parameter and can't be checked at compile time, hence fmt::runtime.
    slot->SetName(fmt::format(fmt::runtime(name), i));
    slots.emplace_back(slot->Get<FrayLobbyPlayer>());
    // The slot needs its owner before ApplyLobbyData hands it a party.
    slots.back()->InitByMaster(*this, squad);
  }
  return slots;
}

void FrayLobbyPopup::OnUpdate() {
  if (!flagSetupComplete) return;
  UpdateDropKickTimer();
  // After a successful start request, the wait ends here, when the data shows that the lobby has
  // left the forming state. This comes before the drawing, so that the spinner sees the new value.
  if (lobbyData && !IsForming()) flagClickedEnterScuffleStillWaiting = false;
  // Clears the flag before drawing, so that a change made meanwhile leads to another pass.
  if (!std::exchange(flagUiStateDirty, false)) return;
  ApplyLobbyData();
  FreshenButtonState();
  RebuildMapScrollList();
  // The spinner also turns between the click on the start button and the lobby's change of state,
  // when no request flag is set.
  SpinnerNetOps->SetActive(HavePendingNetworkOperations() || flagClickedEnterScuffleStillWaiting);
}

// ---- Lobby data

void FrayLobbyPopup::UpdateLobbyData() {
  DoLobbyFetchIfNeeded();
  // Copies the lobby only after a fetch or a change notice. The result may be null, which the
  // drawing code handles.
  if (!std::exchange(flagLobbyInfoDirty, false)) return;
  flagUiStateDirty = true;
  lobbyData = mgrFray->GetAvailableFrayLobbyIfAny(uuidFrayId);
}

// Takes a pointer to a member, so that one callback serves all the request flags. The flag is
// cleared on success and failure alike, or input would stay blocked. The reference is tested
// because the answer may come after the popup is gone. Only the callback marks the window as
// dirty; a caller that wants a redraw at the start sets flagUiStateDirty itself.
Hux::Action<bool> FrayLobbyPopup::BeginRequest(bool FrayLobbyPopup::*flag) {
  this->*flag = true;
  return [popup = engine::Ref<FrayLobbyPopup>(this), flag](bool) {
    if (!popup) return;
    (*popup).*flag = false;
    popup->flagUiStateDirty = true;
  };
}

void FrayLobbyPopup::DoLobbyFetchIfNeeded() {
  if (flagPendingNet_LobbyFetch) return;
  // The counter stands still while a fetch is pending. It starts at -1, so the first call fetches
  // at once. After that it is 240: the next 239 calls return early, and the 240th brings it to 0
  // and fetches.
  --cntNextLobbyFetch;
  if (cntNextLobbyFetch > 0) return;
  cntNextLobbyFetch = FETCH_DELAY_TICKS;
  // Set before the call, so that even an immediate answer would leave the pending flag cleared.
  flagPendingNet_LobbyFetch = flagUiStateDirty = true;
  mgrFray->FetchLobby(uuidFrayId, {this, &FrayLobbyPopup::OnLobbyFetched});
}

void FrayLobbyPopup::OnLobbyFetched(bool hasSucceeded) {
  flagPendingNet_LobbyFetch = false;
  // A failure marks the data as dirty, too, so that a lobby which the manager no longer has
  // disappears here as well.
  flagUiStateDirty = flagLobbyInfoDirty = true;
  if (hasSucceeded) {
    flagDidOnceHaveLobby = true;
  } else if (flagDidOnceHaveLobby && engine::SetIfChanged(flagAlreadyToastedLossOfLobby, /*value=*/true)) {
    // Shown once per window, and only if an earlier fetch succeeded. A first fetch that fails
    // stays silent.
    FrayManager::ShowToast(FrayManager::FRAYTOAST_Rejected);
  }
}

void FrayLobbyPopup::OnLobbyInfoChanged(const std::string& uuidFrayId) {
  // The parameter hides the member of the same name. Notices about other lobbies are ignored.
  if (uuidFrayId != this->uuidFrayId) return;
  const FrayManager::Lobby lobby = mgrFray->GetAvailableFrayLobbyIfAny(uuidFrayId);
  selectedMapName = lobby ? lobby->biomeRootName : "";
  // A lobby created at 1'000'000 gives a deadline of 1'120'000. Without a lobby, -1 stops the
  // countdown.
  tymDropKickExpires = lobby ? lobby->tymCreatedEpochSecs + DURATION_DropKickSecs : -1;
  flagLobbyInfoDirty = true;
}

void FrayLobbyPopup::UpdateDropKickTimer() {
  // Once the deadline has passed, the flag stays set for the life of the window, and the timer has
  // nothing left to do.
  if (flagDropKickExpired || tymDropKickExpires < 0) return;
  const std::int64_t millisecondsLeft = tymDropKickExpires - Hux::Time::NowMS();
  if (millisecondsLeft < 0) {
    // The redraw also reaches the slots, which then hide their buttons for leaving and kicking.
    flagDropKickExpired = flagUiStateDirty = true;
    LabelDropWindow->SetText("ID_UI_FRAY_LOBBY_DROP_LOCKED");
    LabelDropTimer->SetText("0:00");
  } else if (engine::SetIfChanged(shownSeconds, millisecondsLeft / 1000)) {
    // Runs only when the whole second changes: 119'999 ms and 119'000 ms both count as 119, so the
    // label isn't set in each frame.
    LabelDropTimer->SetText(TimeUtils::ShortFormatDuration(shownSeconds));
  }
}

// ---- Participants

static std::array<FrayPartyData, 3> PartiesOf(const std::optional<FraySquadData>& squad) {
  // Fills in default parties for a missing squad or party, so callers get three entries in the
  // order A, B, C and need no null checks.
  const FraySquadData parties = squad.value_or(FraySquadData());
  return {parties.partyA.value_or(FrayPartyData()), parties.partyB.value_or(FrayPartyData()),
          parties.partyC.value_or(FrayPartyData())};
}

static std::array<FrayPartyData, 6> PartiesOf(const FrayLobbyData& lobby) {
  const auto east = PartiesOf(lobby.squadEastmarch);
  const auto west = PartiesOf(lobby.squadWestmarch);
  // The left squad comes first, then the right one; free slots are included.
  return {east[0], east[1], east[2], west[0], west[1], west[2]};
}

bool FrayLobbyPopup::IsLocalPlayerTheSponsor() const {
  return lobbyData && lobbyData->uidSponsor == LocalPlayerUtils::uid();
}

bool FrayLobbyPopup::IsLocalPlayerParticipant() const { return IsPlayerParticipating(LocalPlayerUtils::uid()); }

bool FrayLobbyPopup::IsPlayerParticipating(std::int64_t uidPlayer) const {
  // A free slot has the uid UNASSIGNED_PlayerUid, so asking for that value is true as long as a
  // slot is free.
  const auto isTheirs = [&](const FrayPartyData& party) { return party.uidPlayer == uidPlayer; };
  return lobbyData && std::ranges::any_of(PartiesOf(*lobbyData), isTheirs);
}

bool FrayLobbyPopup::IsSquadFilled(enFraySquad squad) const {
  // Nobody can join this one, so it counts as full. An unknown lobby, in contrast, counts as not
  // full.
  if (squad == SQUAD_Unassigned) return true;
  if (!lobbyData) return false;
  const auto& parties = squad == SQUAD_Left_Eastmarch ? lobbyData->squadEastmarch : lobbyData->squadWestmarch;
  return std::ranges::all_of(PartiesOf(parties), &FrayPartyData::HasPlayer);
}

bool FrayLobbyPopup::AreAllPartiesReady() const {
  // Free slots have a false ready flag, so the lobby must be full: five ready players and one free
  // slot give false.
  return lobbyData && std::ranges::all_of(PartiesOf(*lobbyData), &FrayPartyData::flagIsReady);
}

// ---- Rendering

void FrayLobbyPopup::ApplyLobbyData() {
  // Without data, the slots keep what they last showed.
  if (!lobbyData) return;
  const auto apply = [](const Slots& slots, const std::optional<FraySquadData>& squad) {
    const auto parties = PartiesOf(squad);
    // Assigns by position, and marks each slot as dirty. This is how changes in the popup, such as
    // a finished request or a passed deadline, reach the slots.
    for (std::size_t i = 0; i < slots.size(); ++i) slots[i]->AssignOrUpdateParty(parties.at(i));
  };
  apply(listPartyWidgetsA_Eastmarchs, lobbyData->squadEastmarch);
  apply(listPartyWidgetsB_Westmarchs, lobbyData->squadWestmarch);
}

void FrayLobbyPopup::ShowScuffle(const char* label, bool isEnabled) {
  LabelScuffle->SetText(label);
  ButtonScuffle->SetEnabled(isEnabled);
}

void FrayLobbyPopup::FreshenButtonState() {
  // Before the deadline, both labels show until the battle begins. Afterwards just this one
  // remains, with its locked text.
  LabelDropWindow->Owner().SetActive(flagDropKickExpired || !IsScuffleBegun());
  LabelDropTimer->Owner().SetActive(!flagDropKickExpired && !IsScuffleBegun());
  ButtonDisband->Owner().SetActive(IsForming() && IsLocalPlayerTheSponsor());
  if (!lobbyData) {
    // Before the first successful fetch, the lobby is merely unknown, so the button keeps its
    // initial state.
    if (flagDidOnceHaveLobby) ShowScuffle("Cancelled", /*isEnabled=*/false);
    return;
  }
  switch (lobbyData->frayLifecycle) {
    case FRAYLIFE_Forming:
      // Readiness is checked first, so the sponsor and the others see the same text until all six
      // are ready.
      if (!AreAllPartiesReady()) return ShowScuffle("Selecting Armies...", /*isEnabled=*/false);
      if (!IsLocalPlayerTheSponsor()) return ShowScuffle("Awaiting Sponsor...", /*isEnabled=*/false);
      // Disabled after the click, so that the request isn't sent twice.
      return ShowScuffle("Enter Scuffle!", !flagClickedEnterScuffleStillWaiting);
    case FRAYLIFE_Starting: return ShowScuffle("Starting...", /*isEnabled=*/false);
    case FRAYLIFE_Mayhem: return ShowScuffle(IsLocalPlayerParticipant() ? "Join" : "Spectate", /*isEnabled=*/true);
    case FRAYLIFE_Finished: return ShowScuffle("Finished", /*isEnabled=*/false);
    case FRAYLIFE_Rejected:
    case FRAYLIFE_Cancelled: return ShowScuffle("Cancelled", /*isEnabled=*/false);
  }
}

void FrayLobbyPopup::RebuildMapScrollList() {
  mapRows->Show(listMapScrollEntries, [this](FrayLobbyMapListScrollItem& row, const std::string& name) {
    row.LabelMapName->SetText(name);
    // Follows the local choice, which OnBiomeSelectClick changes before the backend answers.
    row.SelectionBorder->SetActive(name == selectedMapName);
    return name;
  });
}

// ---- Battlefield and start of the battle

void FrayLobbyPopup::OnBiomeSelectClick(engine::SceneObject* row) {
  const auto* identifier = row->Get<ButtonIdentifier>();
  // Rows without an id are ignored, as the id is what gets sent as the battlefield's name.
  if (HavePendingNetworkOperations() || !IsLocalPlayerTheSponsor() || !identifier || identifier->id.empty()) return;
  flagUiStateDirty = true;
  // Moves the selection at once. The next change notice from the manager overwrites it with the
  // name in the lobby.
  selectedMapName = identifier->id;
  mgrFray->SetBiomeMap(uuidFrayId, selectedMapName, BeginRequest(&FrayLobbyPopup::flagPendingNet_SetSelectedMap));
}

void FrayLobbyPopup::GoToBattle(bool isWatching) {
  if (auto* combats = Hux::Zentro::Hub::Find<CombatManager>()) {
    combats->JoinCombat(uuidFrayId, isWatching, /*positionHash=*/0, SimBridge::SIMCTXT_Combat_Fray);
  }
  // Closes the window even if there is no CombatManager.
  CloseWindow();
}

void FrayLobbyPopup::OnClickStartScuffle() {
  if (HavePendingNetworkOperations()) return FrayManager::ShowToast(FrayManager::FRAYTOAST_NetBusyTryLater);
  // Also ensures that lobbyData is not null, which the next line depends on.
  if (!AreAllPartiesReady()) return FrayManager::ShowToast(FrayManager::FRAYTOAST_PlayersNotReady);
  // Comes before the sponsor check, because everybody may enter a running battle: participants to
  // fight, others to watch.
  if (lobbyData->frayLifecycle == FRAYLIFE_Mayhem) return GoToBattle(!IsLocalPlayerParticipant());
  if (!IsLocalPlayerTheSponsor()) return FrayManager::ShowToast(FrayManager::FRAYTOAST_OnlySponsorStartsScuffle);
  if (!IsForming()) return;
  flagUiStateDirty = flagClickedEnterScuffleStillWaiting = true;
  mgrFray->EnterScuffle(uuidFrayId, {this, &FrayLobbyPopup::OnScuffleRequested});
}

// Lets the player try again after a refusal. After a success, the next lobby data shows that the battle is starting.
void FrayLobbyPopup::OnScuffleRequested(bool hasSucceeded) {
  if (hasSucceeded) return;
  // Otherwise the button would stay disabled and the spinner would go on turning, as the lobby
  // remains in the forming state.
  flagClickedEnterScuffleStillWaiting = false;
  flagUiStateDirty = true;
}

void FrayLobbyPopup::OnClickDisband() {
  if (!IsLocalPlayerTheSponsor() || !IsForming()) return;
  // Passes an empty callback, since the window closes without waiting for the answer.
  mgrFray->DisbandFray(uuidFrayId, {});
  CloseWindow();
}

// ---- Joining, armies and leaving

void FrayLobbyPopup::OnClickJoinTeamA() { AttemptIncludePlayerInSquad(LocalPlayerUtils::uid(), SQUAD_Left_Eastmarch); }
void FrayLobbyPopup::OnClickJoinTeamB() { AttemptIncludePlayerInSquad(LocalPlayerUtils::uid(), SQUAD_Right_Westmarch); }

void FrayLobbyPopup::AttemptIncludePlayerInSquad(std::int64_t uidPlayer, enFraySquad squad,
                                                 Hux::Action<bool> onJoined) {
  // Looks at this one flag only, so a routine fetch of the lobby doesn't turn a join away.
  if (flagPendingNet_AttemptAddPlayerToFray) return FrayManager::ShowToast(FrayManager::FRAYTOAST_QueryPending);
  if (IsPlayerParticipating(uidPlayer)) return FrayManager::ShowToast(FrayManager::FRAYTOAST_AlreadyJoined);
  if (!ClientCommanderUtils::HasFreeMarch()) return FrayManager::ShowToast(FrayManager::FRAYTOAST_NoArmySlots);
  Hux::Action<bool> callback = BeginRequest(&FrayLobbyPopup::flagPendingNet_AttemptAddPlayerToFray);
  // Adds the caller's action to the one that clears the flag. It is empty for an ordinary join.
  callback += onJoined;
  mgrFray->JoinFray(uuidFrayId, uidPlayer, squad, callback);
}

void FrayLobbyPopup::PartyWantsToSetArmy(std::int64_t uidPlayer) {
  if (HavePendingNetworkOperations()) return FrayManager::ShowToast(FrayManager::FRAYTOAST_QueryPending);
  if (uidPlayer == LocalPlayerUtils::uid()) {
    // The selection is asynchronous; nothing counts as pending until OnWarPartySelected sends the
    // army.
    return mgrFray->AsyncObtainWarPartySelection({this, &FrayLobbyPopup::OnWarPartySelected});
  }
  SendArmyOfTestBot(uidPlayer);
}

void FrayLobbyPopup::OnWarPartySelected(const std::string& err, const SelectedFrayWarPartyInfo* infoWarParty) {
  flagUiStateDirty = true;
  // Sends nothing after an error or without a selection.
  if (err.empty() && infoWarParty) SendArmy(LocalPlayerUtils::uid(), *infoWarParty);
}

void FrayLobbyPopup::SendArmy(std::int64_t uidPlayer, const SelectedFrayWarPartyInfo& infoWarParty) {
  mgrFray->SetArmy(uuidFrayId, uidPlayer, infoWarParty, BeginRequest(&FrayLobbyPopup::flagPendingNet_SetPlayerArmy));
}

void FrayLobbyPopup::SendArmyOfTestBot(std::int64_t bot) {
  // The fake id keeps the constructor from looking up a commander.
  SendArmy(bot, SelectedFrayWarPartyInfo(SelectedFrayWarPartyInfo::FAKERY_FakeCommanderId,
                                         SelectedFrayWarPartyInfo::FAKERY_FakeArmyDeckId));
}

void FrayLobbyPopup::DropKickFrayer(std::int64_t uidPlayer) {
  // Checked here as well as in the slot, whose button stays visible until its next redraw.
  if (flagDropKickExpired) return FrayManager::ShowToast(FrayManager::FRAYTOAST_DropKickExpired);
  mgrFray->DropKickFrayer(uuidFrayId, uidPlayer, BeginRequest(&FrayLobbyPopup::flagPendingNet_AttemptDropKickFrayer));
}

// ---- Test bots

void FrayLobbyPopup::AttemptJoinBotToSquad(enFraySquad squad) {
  if (HavePendingNetworkOperations()) return FrayManager::ShowToast(FrayManager::FRAYTOAST_QueryPending);
  const std::int64_t bot = HackABot();
  // The bot gets its army in a second request, after the join has succeeded. The window may be
  // closed by then, so the reference is tested.
  AttemptIncludePlayerInSquad(bot, squad, [popup = engine::Ref<FrayLobbyPopup>(this), bot](bool hasSucceeded) {
    if (hasSucceeded && popup) popup->SendArmyOfTestBot(bot);
  });
}

// Returns the next bot that is not in the lobby yet, or UNASSIGNED_PlayerUid if none is left.
std::int64_t FrayLobbyPopup::HackABot() {
  while (!listHackAvailableBotIds.empty()) {
    const std::int32_t bot = listHackAvailableBotIds.front();
    // Removed before the check, so each uid is handed out at most once per window, even if the
    // join fails. If 1011109 is in the lobby already, it is dropped and 1011110 is returned.
    listHackAvailableBotIds.erase(listHackAvailableBotIds.begin());
    if (!IsPlayerParticipating(bot)) return bot;
  }
  return FrayConstants::UNASSIGNED_PlayerUid;
}

}  // namespace Vivu
