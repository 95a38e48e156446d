/*
 * Keeps the battles this device knows of, one per BattleKnobId, and brings them in line with the
 * backend. Connect takes the list from the login data or asks for it through Sync, and both ways
 * end in OnFetchedCombats, while FetchCombat gets a single battle. Fetched records pass through
 * AddCombatFromFetch into AddCombat, which updates the list and tells the listeners; RemoveCombat
 * takes a battle out again. Beside the list there are a table from local commanders to their
 * battles and a state per battle, which outlives the battle's removal.
 */
#include "client/combat/session/CombatManager.h"

#include <algorithm>
#include <stdexcept>

#include "client/combat/session/KeptResults.h"
#include "client/core/runtime/Time.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/CommanderData.h"
#include "client/rules/data/WorldRules.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/RecordReader.h"
#include "engine/core/Saturate.h"

using Hux::Zentro::SubSystemState;

namespace {

bool IsLocalPVE(const CombatInstanceData& combat) {
  return combat.WorldData && combat.WorldData->combatType == WorldCombatType::LocalPVE;
}

// Calls `visit` for each commander of the local player in this battle.
void ForLocalCommanders(const CombatInstanceData& combat, auto visit) {
  const std::int64_t uid = LocalPlayerUtils::uid();
  for (const CombatInstanceData::Player& player : combat.Players) {
    if (player.Uid == uid && !player.CommanderId.empty()) visit(player.CommanderId);
  }
}

}  // namespace

// ---- Known battles

int CombatManager::GetCombatIndex(std::string_view battleKnobId) const {
  return engine::IndexOf(combats, battleKnobId,
                         [](const Combat& combat) -> const std::string& { return combat->BattleKnobId; });
}

// Does not wait for the backend: an unknown battle gives null, and if it is fetched, it is
// announced through OnCombatAdded. With fetch set, an empty ID makes FetchCombat throw.
CombatManager::Combat CombatManager::GetCombat(std::string_view battleKnobId, bool fetch) {
  const int index = GetCombatIndex(battleKnobId);
  if (index >= 0) return combats[index];
  if (fetch) FetchCombat(std::string(battleKnobId), /*includeDebugCombats=*/false, {});
  return nullptr;
}

CombatManager::Combat CombatManager::GetCombatByUid(std::int64_t uid) const {
  return engine::FindIf(combats, [&](const Combat& combat) { return combat->GetPlayerByUid(uid); });
}

int CombatManager::GetNumCombatsByUid(std::int64_t uid) const {
  return static_cast<int>(
      std::ranges::count_if(combats, [&](const Combat& combat) { return combat->GetPlayerByUid(uid) != nullptr; }));
}

CombatManager::Combat CombatManager::GetCombatByCommanderId(std::string_view commanderId) const {
  return engine::FindByKey(localCombatsByCommanderId, commanderId);
}

// An entry in localCombatsByCommanderId is not enough, because RemoveAllNonLocalCombats leaves it
// in place and its battle may have run out of time. So the commander must also fight in a listed
// battle that passes ValidateCombat.
bool CombatManager::IsLocalCommanderInCombat(std::string_view commanderId) const {
  if (!localCombatsByCommanderId.contains(commanderId)) return false;
  return std::ranges::any_of(combats, [&](const Combat& combat) {
    bool fights = false;
    ForLocalCommanders(*combat, [&](const std::string& id) { fights |= id == commanderId; });
    return fights && ValidateCombat(*combat);
  });
}

bool CombatManager::HasLocalCombats() {
  const std::int64_t uid = LocalPlayerUtils::uid();
  const auto* combats = Hux::Zentro::Hub::Find<CombatManager>();
  return uid > 0 && combats && combats->GetCombatByUid(uid);
}

std::int32_t CombatManager::GetElapsedSeconds(const CombatInstanceData& combat) {
  return engine::Saturate<std::int32_t>(static_cast<double>((Hux::Time::NowMS() - combat.StartTimestamp) / 1000));
}

// An unknown CombatStateConfigId makes the battle invalid, and so does reaching the full duration:
// with 180 seconds in total, second 179 is valid and second 180 is not.
bool CombatManager::ValidateCombat(const CombatInstanceData& combat) {
  const auto& configs = WorldRulesFacade::Instance().worldRules->CombatStateConfig;
  const CombatStateConfig* phases = configs.Find(combat.CombatStateConfigId);
  return phases && GetElapsedSeconds(combat) < phases->TotalDurationSeconds();
}

// A battle with a known ID replaces the old one at the same place in the list. Listeners are
// called last, so they find the list and the commander table up to date, and index is no longer
// needed if they change the list.
void CombatManager::AddCombat(Combat combat) {
  const int index = GetCombatIndex(combat->BattleKnobId);
  // Duels and battles of a lobby use no army on the map, whose own battle they must not replace.
  const bool isOnMap = combat->CombatType == CombatType::World && !combat->IsBetweenTeams();
  if (isOnMap) ForLocalCommanders(*combat, [&](const std::string& id) { localCombatsByCommanderId[id] = combat; });
  if (index < 0) {
    combats.push_back(combat);
    return engine::NotifyAll("CombatManager.OnCombatAdded", OnCombatAdded, combat);
  }
  combats[index] = combat;
  engine::NotifyAll("CombatManager.OnCombatUpdated", OnCombatUpdated, combat);
}

// Logs an error and returns null if the record is no valid battle.
CombatManager::Combat CombatManager::AddCombatFromFetch(const Json& jsonValue) {
  Combat combat;
  // combat is assigned after the last check, so it stays null if reading throws.
  engine::Guarded("reading a battle", [&] {
    auto newCombat = std::make_shared<CombatInstanceData>(engine::ReadRecord<CombatInstanceData>(jsonValue, "combat"));
    if (newCombat->BattleKnobId.empty()) throw engine::RecordError("the battle has no ID");
    combat = std::move(newCombat);
  });
  if (combat) AddCombat(combat);
  return combat;
}

void CombatManager::RemoveCombat(const std::string& battleKnobId) {
  const std::string id = battleKnobId;  // a copy, because the argument may belong to the removed battle
  // The state becomes Ended before listeners hear of the removal, and it stays in combatStates.
  // This step and LeaveCombat also run for a battle that is not in the list.
  UpdateCombatState(id, CombatInstanceState::Ended);
  notificationShortened.erase(id);
  std::erase_if(localCombatsByCommanderId, [&](const auto& own) { return own.second->BattleKnobId == id; });
  const auto removedCount = std::erase_if(combats, [&](const Combat& combat) { return combat->BattleKnobId == id; });
  if (removedCount > 0) engine::NotifyAll("CombatManager.OnCombatRemoved", OnCombatRemoved, id);
  LeaveCombat(id);
}

// Sends no OnCombatRemoved and does not mark the battles as ended, because OnFetchedCombats adds
// the ones that go on right after. These are then announced through OnCombatAdded, not
// OnCombatUpdated.
void CombatManager::RemoveAllNonLocalCombats() {
  std::erase_if(combats, [](const Combat& combat) { return !IsLocalPVE(*combat); });
}

// Listeners hear of the outcome first, while a listed battle can still be looked up by its ID.
void CombatManager::CombatOutcome(const CombatOutcomeEvent& outcome) {
  engine::NotifyAll("CombatManager.OnCombatOutcome", OnCombatOutcome, outcome);
  RemoveCombat(outcome.battleKnobId);
}

CombatInstanceState CombatManager::GetCombatState(std::string_view battleKnobId) const {
  const CombatInstanceState* state = engine::FindByKey(combatStates, battleKnobId);
  return state ? *state : CombatInstanceState::Unknown;
}

// The state can rise but not fall, so a late message cannot bring back an earlier state. This
// relies on the order of the enumerators.
void CombatManager::UpdateCombatState(const std::string& battleKnobId, CombatInstanceState state) {
  CombatInstanceState& highestState = combatStates[battleKnobId];
  highestState = std::max(highestState, state);
}

bool CombatManager::GetNotificationState(std::string_view battleKnobId) const {
  const bool* isShortened = engine::FindByKey(notificationShortened, battleKnobId);
  return isShortened && *isShortened;
}

// ---- Fetching from the backend

void CombatManager::Initialize(const Hux::Zentro::Config&) {
  _api.emplace(*Hub().ApiEndPoint());
  m_channel.emplace();
}

void CombatManager::Connect() {
  for (const auto& [id, results] : StoredResults().All().Members()) SendStoredResults(std::string(id), {});
  const Json list = Hub().LoginManager->LoginData()["combats"];
  // Without a list in the login data, Connected is set after the reply to Sync, even if that reply
  // is an error.
  if (!list.IsList()) return Sync([this](const auto&) { SetState(SubSystemState::Connected); });
  // Removes battles that have ended since the last session, perhaps on another device, except for the one that the
  // player is still in.
  for (const Combat& combat : std::vector(combats)) {
    // The loop runs over a copy, because RemoveCombat changes combats. The copy also keeps alive
    // the battle that id refers to.
    const std::string& id = combat->BattleKnobId;
    const auto isSameBattle = [&id](const Json& other) { return other["BattleKnobId"].Text() == id; };
    if (IsLocalPVE(*combat) && id != activeBattleKnobId && std::ranges::none_of(list.Items(), isSameBattle))
      RemoveCombat(id);
  }
  OnFetchedCombats({}, list);
  SetState(SubSystemState::Connected);
}

// Forgets pending requests, because an ended session gets no more replies. Otherwise they would block new requests.
void CombatManager::Disconnect(bool) {
  m_fetchesInProgress.clear();
  m_failedFetches.clear();
}

void CombatManager::Sync(Hux::Action<const std::vector<Combat>&> callback) {
  _api->FetchCombats(InSession([this, callback = std::move(callback)](const std::string& error, const Json& list) {
    OnFetchedCombats(error, list);
    if (callback) callback(combats);
  }));
}

// The old battles go even if an error came back, and OnFetchedCombatsComplete is sent in that case
// too. Local PVE battles stay, so combats may hold more than the reply.
void CombatManager::OnFetchedCombats(const std::string& error, const Json& list) {
  RemoveAllNonLocalCombats();
  if (!error.empty()) engine::log::Error("OnFetchedCombats {}", error);
  if (list.IsList()) {
    for (const Json& combat : list.Items()) {
      if (!IsOverOnThisDevice(combat["BattleKnobId"].Text())) AddCombatFromFetch(combat);
    }
  }
  engine::NotifyAll("CombatManager.OnFetchedCombatsComplete", OnFetchedCombatsComplete, combats);
}

// Two sets limit the requests: a battle on its way is not requested again, and one that failed
// gives null at once until Disconnect clears the sets.
void CombatManager::FetchCombat(const std::string& battleKnobId, bool includeDebugCombats,
                                Hux::Action<const Combat&> callback) {
  if (battleKnobId.empty()) throw std::invalid_argument("invalid battleKnobId");
  if (m_fetchesInProgress.contains(battleKnobId)) return;
  if (m_failedFetches.contains(battleKnobId)) {
    if (callback) callback(nullptr);
    return;
  }
  m_fetchesInProgress.insert(battleKnobId);
  _api->FetchCombat(battleKnobId, includeDebugCombats,
                    [this, battleKnobId, callback = std::move(callback), session = Hub().Session()](
                        const std::string&, const Json& result) {
                      // The sets may by now hold a request of the new session for the same ID,
                      // which a late reply from the old session must not erase.
                      if (session != Hub().Session()) {
                        if (callback) callback(nullptr);
                        return;
                      }
                      m_fetchesInProgress.erase(battleKnobId);
                      // The error text is not needed: a reply without the requested ID counts as
                      // failed, and so does a record that cannot be read.
                      const bool isFound = result["BattleKnobId"].Text() == battleKnobId;
                      const Combat combat = isFound ? AddCombatFromFetch(result) : nullptr;
                      if (!combat) m_failedFetches.insert(battleKnobId);
                      if (callback) callback(combat);
                    });
}

// The requirement holds the commander ID of an enemy. It is met when a commander of the local
// player is in a running battle whose opponent has this ID. The manager is looked up on each call,
// and without one the requirement is not met.
static const NUEStatus isFightingAgainst("CombatAgainst", [](NUEStatus::Requirement requirement) {
  const auto* combats = Hux::Zentro::Hub::Find<CombatManager>();
  const std::string enemy = requirement.Text();
  return combats && std::ranges::any_of(LocalPlayerUtils::GetCommanders(), [&](const auto& commander) {
           if (!combats->IsLocalCommanderInCombat(commander->commanderId)) return false;
           const auto combat = combats->GetCombatByCommanderId(commander->commanderId);
           const auto* opponent = combat ? combat->GetOpponent(LocalPlayerUtils::uid()) : nullptr;
           return opponent && opponent->CommanderId == enemy;
         });
});
