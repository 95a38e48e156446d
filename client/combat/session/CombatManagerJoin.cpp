#include "client/combat/session/CombatLordCog.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/CombatManager.h"
#include "client/combat/session/KeptBattle.h"
#include "client/combat/sim/SimulacrumDepot.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Coroutines.h"
#include "client/modes/GameModeCog.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/RefusalText.h"
#include "client/ui/hud/ToasterManager.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "engine/core/Class.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/RecordReader.h"
#include "engine/core/TellAll.h"
#include "engine/platform/Preferences.h"

using WylGameplay::CombatJoinInit;
using WylGameplay::CombatLordCog;
using WylGameplay::CombatLordContext;
using WylGameplay::CombatModeInit;
using WylGameplay::GameModeCog;

namespace {

bool IsChangingMode() {
  const auto* modes = GameModeCog::GetInstance();
  return !modes || modes->IsTransitioning();
}

void EnterCombatMode(std::shared_ptr<CombatModeInit> init) {
  GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_COMBAT, std::move(init));
}

SimBridge::enSimContextTypes ContextTypeOf(const CombatInstanceData& combat, const CombatJoinInit& request) {
  using namespace SimBridge;
  const bool isFromLoader = request.TypeOverride == SIMCTXT_Combat_SimCombatLoader;
  if (isFromLoader) return request.Observer ? SIMCTXT_Combat_SimObserver : SIMCTXT_Combat_SimCombatLoader;
  if (!combat.GetPlayerByUid(LocalPlayerUtils::uid())) return SIMCTXT_Combat_SimObserver;
  if (combat.IsBetweenTeams()) return SIMCTXT_Combat_Fray;  // even if it is not joined from its lobby
  if (request.TypeOverride != SIMCTXT_None) return request.TypeOverride;
  const bool isLocal = combat.WorldData && combat.WorldData->combatType == WorldCombatType::LocalPVE;
  if (isLocal) return SIMCTXT_Combat_Local;
  const bool isOnServer = combat.SimState != CombatInstanceData::ServerSimState::None;
  return isOnServer ? SIMCTXT_Combat_SimClient : SIMCTXT_Combat_PVPWorld;
}

// Returns whether the battle cannot be watched because it runs only on another player's device.
bool IsHidden(const CombatInstanceData& combat, const CombatJoinInit& request) {
  const bool isOnServer = combat.SimState != CombatInstanceData::ServerSimState::None;
  return !isOnServer && ContextTypeOf(combat, request) == SimBridge::SIMCTXT_Combat_SimObserver;
}

// Returns null if that battle is not running on this device.
std::shared_ptr<CombatLordContext> FindLordContext(const std::string& battleKnobId) {
  const auto* depot = WylCombatSim::SimulacrumDepot::GetInstance();
  const auto* lords = CombatLordCog::GetInstance();
  if (!depot || !lords || !engine::Guid::Parse(battleKnobId)) return nullptr;
  const auto knob = depot->GetKnobById(Wyl::CCDT::SimContextServerId(battleKnobId));
  return knob ? lords->GetContextForSimKnob(knob.get()) : nullptr;
}

// Tells the backend that the player is present. From then on it relies on this client for the result of a battle that
// nobody else sees.
void ReportPresence(CombatManager& battles, const std::string& battleKnobId) {
  CombatPrepareQueryReply query;
  query.uidSender = LocalPlayerUtils::uid();
  query.uuidCombatConverterId = battleKnobId;
  battles.CombatServicePrepQuery(query, [](const auto&...) {});
}

void TellOfDesync(std::string_view type, const std::string& battleKnobId) {
  const std::string text =
      engine::Format("Error, a combat desync occurred. See server log for details (Search for '{0}', knobId='{1}')",
                     type, battleKnobId);
  ShowRefusal(text);
}

}  // namespace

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

void CombatManager::JoinCombat(const CombatJoinInit& request) {
  const std::string& id = request.BattleKnobId;
  if (id.empty()) return engine::log::Error("Error: JoinCombat invalid battleKnobId");
  if (IsChangingMode() || m_fetchesInProgress.contains(id) || id == activeBattleKnobId) return;
  const Combat known = GetCombat(id, false);
  if (known && !IsHidden(*known, request)) return EnterBattle(known, request);
  const auto onFetched = [this, request](const Combat& combat) {
    // A battle whose id is not a GUID is not simulated anywhere, so there is nothing to watch.
    const bool isHidden = combat ? IsHidden(*combat, request) : !engine::Guid::Parse(request.BattleKnobId);
    // The player may be on the way to another mode by now.
    const bool canEnter = combat && !isHidden && !IsChangingMode();
    if (canEnter) EnterBattle(combat, request);
    if (request.Callback) return request.Callback(canEnter);
    if (isHidden) return ToasterManager::Toast("ID_UI_COMBAT_HIDDEN");
    if (m_failedFetches.contains(request.BattleKnobId)) ToasterManager::Toast("ID_UI_COMBAT_OVER");
  };
  if (known) return onFetched(known);
  FetchCombat(id, request.TypeOverride == SimBridge::SIMCTXT_Combat_SimCombatLoader, onFetched);
}

void CombatManager::EnterBattle(const Combat& combat, const CombatJoinInit& request) {
  activeBattleKnobId = request.BattleKnobId;
  if (combat->WorldData) activeBattlePosition = combat->WorldData->pos;
  const bool isFromLoader = request.TypeOverride == SimBridge::SIMCTXT_Combat_SimCombatLoader;
  auto init = std::make_shared<CombatModeInit>();
  init->EnteredFrom = isFromLoader ? WylGameplay::eEnteredFrom::Loader : WylGameplay::eEnteredFrom::World;
  init->PositionHash = request.PositionHash;
  init->CombatType = ContextTypeOf(*combat, request);
  init->combatData = std::make_shared<CombatInstanceData>(*combat);
  // On the tutorial's island, the battle counts even if it fails to load: the guide waits for its outcome, and losing
  // costs nothing there.
  const bool isLocal = init->CombatType == SimBridge::SIMCTXT_Combat_Local;
  if (isLocal && !NUEUtils::IsNUEIslandComplete()) KeptBattle::Begin(*combat);
  engine::TellAll("CombatManager.OnJoinedCombat", OnJoinedCombat, combat);
  EnterCombatMode(std::move(init));
}

// ---- Leaving, and reporting results

// The results of a battle that ran on this device are stored until the backend has received them, so that neither a
// lost connection nor quitting the game costs the player a victory. During the battle, its latest snapshot is stored
// instead. If the game or the battle breaks off, the backend lets the player's commander fight on from there.
static std::string KeptResultsKey() { return "combat.keptResults" + std::to_string(LocalPlayerUtils::uid()); }
static engine::Json KeptResults() { return Hux::JSON::Parse(engine::preferences::Text(KeptResultsKey())); }

// `results`: null while the battle is still going on.
static void KeepResults(const CombatInstanceData& combat, const engine::Json& results) {
  if (results.IsNull() && !KeptResults().IsNull()) return;  // an earlier battle's record must reach the backend first
  const engine::Json kept =
      engine::Json::Table({{"cid", combat.cid}, {"battleKnobId", combat.BattleKnobId}, {"results", results}});
  engine::preferences::SetText(KeptResultsKey(), kept.ToText());
  engine::preferences::Save();
}

// Returns null unless the player is in this battle: they may have left it, or the backend may have ended it.
static CombatManager* FindManagerOf(const CombatInstanceData& combat) {
  auto* battles = Hux::Zentro::Hub::Find<CombatManager>();
  return battles && battles->ActiveBattleKnobId() == combat.BattleKnobId ? battles : nullptr;
}

void KeptBattle::Begin(const CombatInstanceData& combat) {
  auto* battles = FindManagerOf(combat);
  if (!battles) return;
  ReportPresence(*battles, combat.BattleKnobId);
  KeepResults(combat, {});
}

void KeptBattle::SetStanding(const CombatInstanceData& combat, const engine::Json& standing) {
  engine::Json kept = KeptResults();
  if (kept.IsNull() && FindManagerOf(combat)) {  // an earlier battle's record has delayed this
    KeepResults(combat, {});
    kept = KeptResults();
  }
  if (!kept["results"].IsNull() || !(kept["battleKnobId"] == engine::Json(combat.BattleKnobId))) return;
  kept.Set("standing", standing);
  engine::preferences::SetText(KeptResultsKey(), kept.ToText());
  engine::preferences::Save();
}

void KeptBattle::Forget(std::string_view battleKnobId) {
  if (!(KeptResults()["battleKnobId"] == engine::Json(battleKnobId))) return;
  engine::preferences::Delete(KeptResultsKey());
  engine::preferences::Save();
}

void CombatManager::LeaveCombat(std::string_view battleKnobId) {
  if (activeBattleKnobId != battleKnobId) return;
  activeBattleKnobId.clear();
  const bool hasBrokenOff = KeptResults()["results"].IsNull();   // otherwise its results are already being sent
  if (hasBrokenOff && Hub().IsConnected()) SendKeptResults({});  // otherwise the next session sends them
}

bool CombatManager::IsOverOnThisDevice(std::string_view battleKnobId) const {
  const Json kept = KeptResults();
  const bool isFighting = kept["results"].IsNull() && activeBattleKnobId == battleKnobId;
  return !battleKnobId.empty() && !isFighting && kept["battleKnobId"] == Json(battleKnobId);
}

// Tells the player how a battle ended after they left it. During the tutorial, which blocks all other taps, a toast
// does so instead of a dialog.
static void ShowOutcomeOfLeaving(std::string_view outcome) {
  using Surfaces = UISurfaceQueueManager;
  const char* text = outcome == "Victory" ? "ID_COMBAT_WON_WITHOUT_YOU"
                     : outcome == "Tie"   ? "ID_COMBAT_TIED_WITHOUT_YOU"
                                          : "ID_COMBAT_LOST_BY_LEAVING";
  const auto tell = [text](const engine::Value&, const Surfaces::DoneCallback& done) {
    if (!NUEDataManager::HasActiveModule() && NUEUtils::IsNUEIslandComplete()) {
      return GenericModal::Open({.title = "ID_WM_DETAILS_TITLE_BATTLE_DETAILS",
                                 .msg = text,
                                 .leftButtonText = "ID_UI_OKAY",
                                 .closingIsNo = true},
                                [done](bool) { done(); });
    }
    ToasterManager::Toast(text);
    done();
  };
  auto trigger = Surfaces::TriggerFlags::WaitForIdleView;
  // On the tutorial's island, somebody speaks most of the time, perhaps about this very battle. So the toast doesn't
  // wait until they have finished.
  if (!NUEUtils::IsNUEIslandComplete()) trigger = trigger | Surfaces::TriggerFlags::Immediate;
  if (Surfaces* surfaces = Surfaces::Instance()) surfaces->Add(tell, 0, Surfaces::kNoTimeout, {}, trigger);
}

// Sends the stored results until the backend responds. If the session ends first, the next one sends them.
void CombatManager::SendKeptResults(const Hux::Action<>& callback) {
  const Json kept = KeptResults();
  const std::string id(kept["battleKnobId"].Text());
  if (!IsOverOnThisDevice(id)) return;
  const auto onAnswer = [this, id, callback, session = Hub().Session()](bool isHeard, const Json& reply) {
    constexpr int kPause = 5000;  // milliseconds
    if (!isHeard) {
      const auto sendAgain = [callback, session] {
        const auto* hub = Hux::Zentro::Hub::Instance();
        if (hub && hub->Session() == session) hub->Find<CombatManager>()->SendKeptResults(callback);
      };
      Hux::Coroutines::SetTimeout(sendAgain, kPause);
      return;
    }
    if (IsOverOnThisDevice(id)) {
      KeptBattle::Forget(id);
      if (const std::string_view outcome = reply["outcome"].Text(); !outcome.empty()) ShowOutcomeOfLeaving(outcome);
    }
    if (const std::string_view type = reply["desyncType"].Text(); !type.empty()) TellOfDesync(type, id);
    if (callback) callback();
  };
  ReportPresence(*this, id);  // again, as there may have been no connection when the battle began
  const bool hasLeft = kept["results"].IsNull() && !kept["standing"].IsNull();
  _api->EndCombat(std::string(kept["cid"].Text()), id,
                  hasLeft ? Json::Table({{"standing", kept["standing"]}}) : kept["results"], onAnswer);
}

void CombatManager::EndActiveCombat(const Results* results, Hux::Action<> callback) {
  if (activeBattleKnobId.empty()) return;
  const std::string id = activeBattleKnobId;
  const Combat combat = GetCombat(id, false);
  if (!combat) {
    engine::log::Error("EndActiveCombat: No CombatinstanceData found uid={}", LocalPlayerUtils::uid());
  } else if (!results || combat->SimState != CombatInstanceData::ServerSimState::None) {
    if (callback) callback();
  } else {
    KeepResults(*combat, engine::WriteRecord(*results));
    if (Hub().IsConnected()) SendKeptResults(callback);  // otherwise the next session sends them
  }
  RemoveCombat(id);
}

bool CombatManager::TryToEndActiveLocalCombat(const std::string& battleKnobId) {
  if (!GetCombat(battleKnobId, false)) return false;
  const auto context = battleKnobId == activeBattleKnobId ? FindLordContext(battleKnobId) : nullptr;
  if (context) context->EndGame(WylGameplay::EndGameType::kEndGame_Quit);
  RemoveCombat(battleKnobId);
  return context != nullptr;
}

void CombatManager::OnEnteredBackground() {
  if (const auto context = GetActiveCombatLordContext()) context->OnEnteredBackground();
}

void CombatManager::OnEnteredForeground() {
  if (const auto context = GetActiveCombatLordContext()) {
    context->OnEnteredForeground();
    const bool isFighting = context->lordState == WylGameplay::enLordState::LORD_MayhemBloodAndGore;
    // Restarts the backend's timeout.
    if (isFighting && !context->CombatIsNetworkCombat()) ReportPresence(*this, activeBattleKnobId);
  }
  if (State() == Hux::Zentro::SubSystemState::Connected) Sync({});
}

// ---- Replays and live scores

void CombatManager::FetchCombatReplay(const std::string& battleId, Hux::Action<const Json&> callback) {
  _api->FetchCombatReplay(battleId, [callback = std::move(callback)](const std::string& error, const Json& replay) {
    callback(error.empty() ? replay : Json());
  });
}

bool CombatManager::StartReplay(std::string_view replayData) {
  auto init = std::make_shared<CombatModeInit>();
  const bool isSound = engine::Guarded("starting a replay", [&] {
    const Json replay = engine::ReadJson(replayData).value;
    if (!replay.Has("gameplayEvents") || !replay.Has("combatAiLogicInitData"))
      throw engine::RecordError("gameplayEvents or combatAiLogicInitData is missing");
    init->ReplayEvents = engine::ReadRecord<std::vector<std::string>>(replay["gameplayEvents"]);
    init->combatData =
        std::make_shared<CombatInstanceData>(engine::ReadRecord<CombatInstanceData>(replay["combatAiLogicInitData"]));
  });
  if (!isSound || IsChangingMode()) return false;
  init->EnteredFrom = WylGameplay::eEnteredFrom::World;
  init->CombatType = SimBridge::SIMCTXT_Combat_Replay;
  EnterCombatMode(std::move(init));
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
  _api->StartDebugCombat(
      engine::WriteRecord(*init.combatData),
      [callback = std::move(callback)](const std::string& error, const Json&) { callback(error.empty()); });
}

void CombatManager::getDebugCombats(Hux::Action<const Json&> callback) {
  _api->FetchDebugCombats([callback = std::move(callback)](const std::string& error, const Json& battles) {
    callback(error.empty() && battles.IsList() ? battles : Json());
  });
}
