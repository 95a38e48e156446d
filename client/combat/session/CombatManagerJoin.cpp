/*
 * Takes the player into a battle and out of it again, and reports the results of battles fought on
 * this device. A join looks among the known battles, asks the backend for a missing one, and ends
 * in EnterBattle, which sets activeBattleKnobId and switches the game mode. Results are stored
 * before they are sent and deleted once a reply has come, so a lost connection does not lose them.
 * Ending a battle relies on activeBattleKnobId, while a replay enters the same mode without
 * setting it.
 */
#include "client/combat/hud/CombatUIWindow.h"
#include "client/combat/session/CombatLordCog.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/CombatManager.h"
#include "client/combat/session/KeptResults.h"
#include "client/combat/sim/SimulacrumDepot.h"
#include "client/core/runtime/Coroutines.h"
#include "client/fx/FloatingTextManager.h"
#include "client/modes/GameModeCog.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/RefusalText.h"
#include "engine/core/Class.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/RecordReader.h"

using WylGameplay::CombatJoinInit;
using WylGameplay::CombatLordCog;
using WylGameplay::CombatLordContext;
using WylGameplay::CombatModeInit;
using WylGameplay::GameModeCog;

namespace {

// A missing GameModeCog counts as a change in progress. A caller that gets false can therefore use
// the instance without a null check, as JoinCombat does when it reads the current state name.
bool IsChangingMode() {
  const auto* modes = GameModeCog::GetInstance();
  return !modes || modes->IsTransitioning();
}

void EnterCombatMode(std::shared_ptr<CombatModeInit> init) {
  GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_COMBAT, std::move(init));
}

// Returns null if that battle is not running on this device.
std::shared_ptr<CombatLordContext> FindLordContext(const std::string& battleKnobId) {
  const auto* depot = WylCombatSim::SimulacrumDepot::GetInstance();
  const auto* lords = CombatLordCog::GetInstance();
  // An id that does not parse as a Guid gives null before the depot is asked.
  if (!depot || !lords || !engine::Guid::Parse(battleKnobId)) return nullptr;
  const auto knob = depot->GetKnobById(Wyl::CCDT::SimContextServerId(battleKnobId));
  return knob ? lords->GetContextForSimKnob(knob.get()) : nullptr;
}

// Tells the player that there is no battle to enter, unless the caller waits for the answer.
void NotifyOfMissingBattle(const CombatJoinInit& request) {
  if (!request.Callback) FloatingTextManager::SpawnTextUI("ID_UI_COMBAT_NO_ENTRY");
}

void NotifyOfDesync(std::string_view type, const std::string& battleKnobId) {
  const std::string text =
      engine::Format("Error, a combat desync occurred. See server log for details (Search for '{0}', knobId='{1}')",
                     type, battleKnobId);
  ShowRefusal(text);
}

}  // namespace

// Looks the context up anew at each call instead of keeping a pointer, so callers must expect
// null, for example when the battle runs elsewhere.
std::shared_ptr<CombatLordContext> CombatManager::GetActiveCombatLordContext() const {
  return FindLordContext(activeBattleKnobId);
}

// ---- Joining

void CombatManager::JoinCombat(const std::string& battleKnobId, bool observer, std::int32_t positionHash,
                               SimContextType type, Hux::Action<bool> callback) {
  JoinCombat({.BattleKnobId = battleKnobId,
              .Callback = std::move(callback),
              .TypeOverride = type,
              .PositionHash = positionHash,
              .Observer = observer});
}

// The callback is run only from onFetched. A battle that is already known is entered before this
// returns, without a call, so a caller must not wait for the callback to learn that the player is
// in.
void CombatManager::JoinCombat(const CombatJoinInit& request) {
  const std::string& id = request.BattleKnobId;
  if (id.empty()) {
    engine::log::Error("Error: JoinCombat invalid battleKnobId");
    return NotifyOfMissingBattle(request);
  }
  // Drops repeated requests: a second join must not start another fetch for the same id, nor
  // restart the battle that the player is in.
  if (IsChangingMode() || m_fetchesInProgress.contains(id) || id == activeBattleKnobId) return;
  // With fetch=false a missing battle gives null and no request starts, because the request below
  // has to carry onFetched.
  const Combat knownCombat = GetCombat(id, /*fetch=*/false);
  if (knownCombat) return EnterBattle(knownCombat, request);
  // The mode and the battle at the time of asking are kept for comparison when the reply comes.
  // The battle is held weakly, so waiting does not keep its context alive. If there was none,
  // lock() gives null, which equals a current context of null, and a join from outside a battle
  // passes.
  const auto onFetched = [this, request, mode = GameModeCog::GetInstance()->GetCurrentStateName(),
                          battle = std::weak_ptr(CombatLordContext::CurrentCombatContext())](const Combat& combat) {
    // The player may have gone elsewhere while waiting, perhaps into another battle.
    const bool isStillThere = !IsChangingMode() && GameModeCog::GetInstance()->GetCurrentStateName() == mode &&
                              CombatLordContext::CurrentCombatContext() == battle.lock();
    if (combat && isStillThere) EnterBattle(combat, request);
    if (!combat && isStillThere) NotifyOfMissingBattle(request);
    // Reports whether the battle exists, not whether it was entered. A player who has gone
    // elsewhere still causes true for a battle that was found.
    if (request.Callback) request.Callback(combat != nullptr);
  };
  m_failedFetches.erase(id);  // the player asks for the battle, so try again
  // Debug battles are included only for the combat loader.
  FetchCombat(id, request.TypeOverride == SimBridge::SIMCTXT_Combat_SimCombatLoader, onFetched);
}

// The order of the checks decides. The loader comes first; then anyone who is not among the
// players becomes an observer, even if TypeOverride asks for something else. For players without
// an override, LocalPVE wins over teams, and teams win over the server state. Six players in two
// teams with SimState Established thus get Fray, while a battle of two with the same state gets
// SimClient.
CombatManager::SimContextType CombatManager::ContextTypeOf(const CombatInstanceData& combat,
                                                           const CombatJoinInit& request) {
  using namespace SimBridge;
  const bool isFromLoader = request.TypeOverride == SIMCTXT_Combat_SimCombatLoader;
  if (isFromLoader) return request.Observer ? SIMCTXT_Combat_SimObserver : SIMCTXT_Combat_SimCombatLoader;
  if (!combat.GetPlayerByUid(LocalPlayerUtils::uid())) return SIMCTXT_Combat_SimObserver;
  if (request.TypeOverride != SIMCTXT_None) return request.TypeOverride;
  const bool isLocal = combat.WorldData && combat.WorldData->combatType == WorldCombatType::LocalPVE;
  if (isLocal) return SIMCTXT_Combat_Local;
  if (combat.IsBetweenTeams()) return SIMCTXT_Combat_Fray;
  const bool isOnServer = combat.SimState != CombatInstanceData::ServerSimState::None;
  return isOnServer ? SIMCTXT_Combat_SimClient : SIMCTXT_Combat_PVPWorld;
}

void CombatManager::EnterBattle(const Combat& combat, const CombatJoinInit& request) {
  // Set before the notification and the mode change, so that listeners of OnJoinedCombat already
  // see the new id and a further join for this battle is dropped.
  activeBattleKnobId = request.BattleKnobId;
  if (combat->WorldData) activeBattlePosition = combat->WorldData->pos;
  const bool isFromLoader = request.TypeOverride == SimBridge::SIMCTXT_Combat_SimCombatLoader;
  auto init = std::make_shared<CombatModeInit>();
  init->EnteredFrom = isFromLoader ? WylGameplay::eEnteredFrom::Loader : WylGameplay::eEnteredFrom::World;
  init->PositionHash = request.PositionHash;
  init->CombatType = ContextTypeOf(*combat, request);
  // The mode gets a copy of its own, so later changes to the listed battle do not reach into the
  // one being started.
  init->combatData = std::make_shared<CombatInstanceData>(*combat);
  engine::NotifyAll("CombatManager.OnJoinedCombat", OnJoinedCombat, combat);
  EnterCombatMode(std::move(init));
}

// ---- Leaving, and reporting results

KeptResults CombatManager::StoredResults() { return KeptResults("combat"); }

// Clears the id only while it still names this battle. A late call for battle A, after the player
// has entered B, must leave B active.
void CombatManager::LeaveCombat(std::string_view battleKnobId) {
  if (activeBattleKnobId == battleKnobId) activeBattleKnobId.clear();
}

// A stored record marks the battle as over here until the backend has replied and the record is
// removed.
bool CombatManager::IsOverOnThisDevice(std::string_view battleKnobId) const {
  return StoredResults().All().Has(battleKnobId);
}

// Sends the stored results of a battle repeatedly until the backend responds. If the session ends first, the next
// session sends them.
void CombatManager::SendStoredResults(const std::string& id, const Hux::Action<>& callback) {
  // Read from storage at every attempt, so a retry whose record has been removed meanwhile finds
  // no results and stops.
  const Json stored = StoredResults().All()[id];
  // Only deletes a record without results, because there is nothing to send.
  if (stored["results"].IsNull()) return StoredResults().Remove(id);
  const auto onReply = [this, id, callback, session = Hub().Session()](bool hasReply, const Json& reply) {
    constexpr int kRetryDelayMS = 5000;
    if (!hasReply) {
      // Captures no `this`, because the manager may be gone when the timer fires. The hub and the
      // manager are looked up again, and the session must be the one that sent the first attempt;
      // otherwise two sessions would both keep sending.
      const auto sendAgain = [id, callback, session] {
        const auto* hub = Hux::Zentro::Hub::Instance();
        if (hub && hub->Session() == session) hub->Find<CombatManager>()->SendStoredResults(id, callback);
      };
      Hux::Coroutines::SetTimeout(sendAgain, kRetryDelayMS);
      return;
    }
    // Every reply counts as received, even one that reports a desync, so the results are not sent
    // again.
    StoredResults().Remove(id);
    if (const std::string_view type = reply["desyncType"].Text(); !type.empty()) NotifyOfDesync(type, id);
    if (callback) callback();
  };
  // The cid comes from the record, because the battle itself has left the list by the time of a
  // retry.
  _api->EndCombat(std::string(stored["cid"].Text()), id, stored["results"], onReply);
}

// With no results, or when the battle has a state on the server, there is nothing to send and the
// callback runs at once. Otherwise it runs when the backend has replied, which can be several
// attempts later.
void CombatManager::EndActiveCombat(const Results* results, Hux::Action<> callback) {
  if (activeBattleKnobId.empty()) return;
  // A copy, because the callback may call LeaveCombat, which clears activeBattleKnobId while the
  // id is still needed for RemoveCombat.
  const std::string id = activeBattleKnobId;
  const Combat combat = GetCombat(id, /*fetch=*/false);
  if (!combat) {
    engine::log::Error("EndActiveCombat: No CombatinstanceData found uid={}", LocalPlayerUtils::uid());
  } else if (!results || combat->SimState != CombatInstanceData::ServerSimState::None) {
    if (callback) callback();
  } else {
    // Stored before sending: SendStoredResults reads the record back, and it must survive if the
    // session ends before a reply.
    StoredResults().Keep(
        id, Json::Table({{"cid", combat->cid}, {"battleKnobId", id}, {"results", engine::WriteRecord(*results)}}));
    if (Hub().IsConnected()) SendStoredResults(id, callback);  // otherwise the next session sends them
  }
  RemoveCombat(id);
}

// Returns true only if the active battle had a context here that was told to quit. A listed battle
// without one is removed as well, but gives false.
bool CombatManager::TryToEndActiveLocalCombat(const std::string& battleKnobId) {
  if (!GetCombat(battleKnobId, /*fetch=*/false)) return false;
  const auto context = battleKnobId == activeBattleKnobId ? FindLordContext(battleKnobId) : nullptr;
  if (context) context->EndGame(WylGameplay::EndGameType::kEndGame_Quit);
  RemoveCombat(battleKnobId);
  return context != nullptr;
}

void CombatManager::OnEnteredBackground() {
  if (const auto context = GetActiveCombatLordContext()) context->OnEnteredBackground();
}

void CombatManager::OnEnteredForeground() {
  if (const auto context = GetActiveCombatLordContext()) context->OnEnteredForeground();
  // Refreshes the list of battles, which needs a connected subsystem.
  if (State() == Hux::Zentro::SubSystemState::Connected) Sync({});
}

// ---- Replays and live scores

void CombatManager::FetchCombatReplay(const std::string& battleId, Hux::Action<const Json&> callback) {
  // An error reaches the callback as an empty Json, so the caller has a single case to check.
  _api->FetchCombatReplay(battleId, [callback = std::move(callback)](const std::string& error, const Json& replay) {
    callback(error.empty() ? replay : Json());
  });
}

// Everything that depends on the replay's contents runs inside Guarded, so unreadable data gives
// false before the player is asked to leave anything. A result of true means that the replay was
// accepted; the mode changes when ConfirmLeaving runs its callback.
bool CombatManager::StartReplay(std::string_view replayData) {
  auto init = std::make_shared<CombatModeInit>();
  const bool isValid = engine::Guarded("starting a replay", [&] {
    const Json replay = engine::ReadJson(replayData).value;
    if (!replay.Has("gameplayEvents") || !replay.Has("combatAiLogicInitData"))
      throw engine::RecordError("gameplayEvents or combatAiLogicInitData is missing");
    init->ReplayEvents = engine::ReadRecord<std::vector<std::string>>(replay["gameplayEvents"]);
    init->combatData =
        std::make_shared<CombatInstanceData>(engine::ReadRecord<CombatInstanceData>(replay["combatAiLogicInitData"]));
  });
  if (!isValid || IsChangingMode()) return false;
  init->EnteredFrom = WylGameplay::eEnteredFrom::World;
  init->CombatType = SimBridge::SIMCTXT_Combat_Replay;
  CombatUIWindow::ConfirmLeaving([init] { EnterCombatMode(init); });
  return true;
}

void CombatManager::FetchLiveScore(const CombatLiveScoreQuery& query, CombatAPI::OnLiveScore callback) {
  _api->FetchCombatLiveScore(query, std::move(callback));
}

void CombatManager::CombatServicePrepQuery(const CombatPrepareQueryReply& query, CombatAPI::OnData callback) {
  _api->FetchCombatPrepare(query, std::move(callback));
}

// ---- Debug battles

void CombatManager::StartDebugCombat(const CombatModeInit& init, Hux::Action<bool> callback) {
  // Sends only the battle data, which must not be null, and does not enter the battle.
  _api->StartDebugCombat(
      engine::WriteRecord(*init.combatData),
      [callback = std::move(callback)](const std::string& error, const Json&) { callback(error.empty()); });
}

// A reply that is not a list is treated like an error, so the callback gets either a list or an
// empty Json.
void CombatManager::getDebugCombats(Hux::Action<const Json&> callback) {
  _api->FetchDebugCombats([callback = std::move(callback)](const std::string& error, const Json& battles) {
    callback(error.empty() && battles.IsList() ? battles : Json());
  });
}
