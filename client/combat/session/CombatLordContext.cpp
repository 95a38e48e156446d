/*
 * Carries one battle from its launch data to its end through a state machine that Update advances
 * once per frame. The constructor gathers the seed, the map name, the simulation and the server
 * subscription; the states then load the stage, assemble the simulation, wait for the server if
 * there is one, fight and finish. A state either does its step and sets the next one, or returns
 * and is polled again. Exceptions and recorded errors lead to the dialog states, which join the
 * normal finish. Server callbacks only store results or errors in members, and the states pick
 * these up later.
 */
#include "client/combat/session/CombatLordContext.h"

#include <random>

#include "client/combat/channel/CombatHealthCare.h"
#include "client/combat/channel/CombatSubscriber.h"
#include "client/combat/hud/CombatStateWindow.h"
#include "client/combat/scene/field/CombatTerrain.h"
#include "client/combat/session/CombatLordCog.h"
#include "client/combat/session/CombatManager.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/sim/CombatStateManagerBridge.h"
#include "client/combat/sim/InitBridge.h"
#include "client/combat/sim/MapManagerBridge.h"
#include "client/combat/sim/SimulacrumDepot.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/text/Localizer.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/CombatCommands.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/MetricalsCog.h"
#include "client/ui/kit/GenericModal.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace WylGameplay {

using enum enLordState;
using Hux::Localizer;
using WylCombatSim::SimulacrumDepot;

// ---- Construction

CombatLordContext::CombatLordContext(std::shared_ptr<CombatModeInit> init) : m_combatModeInit(std::move(init)) {
  // Checked outside the try block, because Fail reads combatData for its log line and could not
  // report this case. Throwing before AttachEarlobe also leaves no pointer to an unfinished object
  // behind.
  if (!m_combatModeInit->combatData) {
    constexpr const char* kReason = "CombatLordContext m_combatModeInit.combatData == null";
    engine::log::Error(kReason);
    throw std::invalid_argument(kReason);
  }
  WylApp::SimulacrumAdmin::GetInstance()->AttachEarlobe(this);
  try {
    Construct();
  } catch (const std::exception& error) {
    // The object survives a failed set-up and starts in LORD_ErrorDialogPrompt, so Update skips
    // all loading and shows the message. Construct may have stopped at any step, so simKnob and
    // combatSubscriber can be null from here on.
    Fail(error.what());
  }
}

// Returns the random seed, which is the same for all players of a battle.
static std::uint32_t RandomSeedOf(const std::string& battleKnobId, SimBridge::enSimContextTypes type) {
  // Each client hashes the same id and so gets the same seed without exchanging it.
  if (!battleKnobId.empty()) return WylCommon::HashUtils::sGenHash(battleKnobId);
  // Without an id, each client would draw its own seed and their simulations would drift apart, so
  // these two types are refused.
  if (type == SimBridge::SIMCTXT_Combat_PVPWorld || type == SimBridge::SIMCTXT_Combat_Fray) {
    throw std::invalid_argument("must have valid BattleKnobId for world battles.");
  }
  // The draw lies between 0 and 9999, so a battle without an id has at most 10000 different seeds.
  return WylCommon::HashUtils::sGenHash(std::to_string(std::random_device()() % 10000));
}

// Reports to the metrics how the player joined the battle, such as from the map.
static void ReportJoin(const CombatModeInit& init) {
  const BalanceData* balance = BalanceDataFacade::Instance().balancedata;
  if (!balance || !balance->client_config || !balance->client_config->CombatEnableMetricals) return;
  const bool isReplay = init.CombatType == SimBridge::SIMCTXT_Combat_Replay;
  const auto method = [&] {
    using enum enCombatJoinMethod;
    switch (init.EnteredFrom) {
      // A replay counts as one only when entered from the world. The same replay entered from the
      // loader is counted as JoinFromLoader.
      case eEnteredFrom::World: return isReplay ? JoinFromReplay : JoinFromWorld;
      case eEnteredFrom::Loader: return JoinFromLoader;
      case eEnteredFrom::Campaign: return JoinFromCampaign;
      case eEnteredFrom::None: break;
    }
    return JoinFromUnknown;
  };
  WylApp::MetricalsCog::CountForCombat(fmt::format("JoinFrom.{}", engine::EnumName(method())));
}

// Throws if the battle cannot be set up, and the constructor turns that into Fail. The steps build
// on each other: the sides must be checked before their armies and users are read, and the
// simulation must exist before the subscriber and the health care, which both receive it.
void CombatLordContext::Construct() {
  const CombatInstanceData& data = *m_combatModeInit->combatData;
  // Counted before the steps that can throw, so a battle that fails to set up is still reported as
  // joined.
  ReportJoin(*m_combatModeInit);
  combatStateConfigId = data.CombatStateConfigId;
  m_mapName = m_combatModeInit->GetMapName();
  m_seed = RandomSeedOf(data.BattleKnobId, m_combatModeInit->CombatType);
  m_potentialRewards = m_combatModeInit->GetRewardSet();
  m_opponentTowerLevels = m_combatModeInit->GetOpponentTowerLevels();
  const CombatModeInit::Sides sides = m_combatModeInit->GetSides();
  if (!sides.opponent) throw std::invalid_argument("CombatLordContext opponentPlayer == null");
  if (!sides.me) throw std::invalid_argument("CombatLordContext myPlayer == null");
  ReadArmyPowers(sides);
  const std::int64_t uid = LocalPlayerUtils::uid();
  m_isLocalPlayerInvolved = sides.me->Uid == uid || sides.opponent->Uid == uid;
  const auto* config = config::CombatConfigManager::Instance();
  // Either source can switch energy on and neither can veto the other: UseEnergy 0 with
  // EnableEnergyInCombat true still gives true. A missing config counts as off.
  m_useEnergy = data.UseEnergy != 0 || (config && config->Data && config->Data->EnableEnergyInCombat);
  cidContinent = LocalPlayerUtils::cid();

  // The simulation receives a plain pointer to this object for its KNOBPHASER calls, so the
  // context has to outlive the simulation's use of it.
  simKnob = SimulacrumDepot::GetInstance()->CreateSimContext(
      this, m_combatModeInit->combatData, m_combatModeInit->CombatType, std::make_shared<WylCommon::KnobProfiler>());
  if (!simKnob) throw std::runtime_error("Another simulation already exists");
  if (!data.BattleKnobId.empty()) {
    // FetchResults later names the battle to the server by the simulation's friendly identity.
    simKnob->AssignFriendlyIdent(Wyl::CCDT::SimContextServerId(data.BattleKnobId));
    simKnob->combatSimAppId = data.SimId;
  }
  combatSubscriber = std::make_shared<CombatSubscriber>(*this, m_combatModeInit, simKnob);
  // The handler does not change the state itself. It sets flagUnrecoverableError, at once or after
  // asking the server, and the states check that flag.
  combatSubscriber->OnActOfSubscribingError += {this, &CombatLordContext::HandleOnActOfSubscribingError};
  combatHealthCare = std::make_shared<CombatHealthCare>(*combatSubscriber, simKnob);
}

// If one army's power is unknown, both count as equal.
void CombatLordContext::ReadArmyPowers(const CombatModeInit::Sides& sides) {
  const auto& world = m_combatModeInit->combatData->WorldData;
  if (!world) return;
  const auto powerOf = [&](const Player& player) {
    // An army that is not listed counts as 0, which stands for unknown below.
    const int* power = world->armyPowers.Find(player.ArmyId);
    return power ? *power : 0;
  };
  m_myArmyPower = powerOf(*sides.me);
  m_enemyArmyPower = powerOf(*sides.opponent);
  // With an unknown own army and an enemy power of 1200, both become 1200. If both are unknown,
  // both stay 0.
  if (m_myArmyPower == 0) m_myArmyPower = m_enemyArmyPower;
  if (m_enemyArmyPower == 0) m_enemyArmyPower = m_myArmyPower;
}

// A running simulation takes precedence: if there is one, the cog's answer is returned as it is,
// without falling back to the cached context.
std::shared_ptr<CombatLordContext> CombatLordContext::CurrentCombatContext() {
  const auto* depot = SimulacrumDepot::GetInstance();
  if (depot && depot->GetCurrentKnob()) {
    return CombatLordCog::GetInstance()->GetContextForSimKnob(depot->GetCurrentKnob().get());
  }
  const auto* battles = Hux::Zentro::Hub::Find<CombatManager>();
  return battles ? battles->CachedCombatContext : nullptr;
}

bool CombatLordContext::InCampaignBattle() {
  const auto context = CurrentCombatContext();
  // This is the CombatType of the battle data, not the field of the same name in m_combatModeInit,
  // which holds the type of the simulation context. A cached previous battle counts too.
  return context && context->m_combatModeInit->combatData->CombatType == ::CombatType::Campaign;
}

bool CombatLordContext::CombatIsNetworkCombat() const {
  // Relies on the order of the enumerators: the types declared after SIMCTXT_Combat_Replay are
  // those that a server runs. A new type must be placed on the correct side of it.
  return simKnob && m_combatModeInit->CombatType > SimBridge::SIMCTXT_Combat_Replay;
}

bool CombatLordContext::LocalPlayerRallyContinue() const {
  return m_combatModeInit->CombatType != SimBridge::SIMCTXT_Combat_Replay && !flagUnrecoverableError;
}

// The subscriber keeps ownership of the connection, so callers fetch the pointer when they need it
// rather than store it.
PortalCombatConnector* CombatLordContext::GetCombatConnection() const {
  return combatSubscriber ? combatSubscriber->portalCombatConn.get() : nullptr;
}

// ---- States

bool CombatLordContext::Timeout::IsOver() {
  constexpr double kMaxFrameSeconds = 0.25, kTimeoutSeconds = 10;
  const auto now = std::chrono::steady_clock::now();
  // One call adds at most 0.25 seconds, so a minute of suspension between two frames counts as
  // 0.25. The limit of 10 seconds therefore takes at least 41 calls, since 40 calls reach exactly
  // 10, which is not yet over.
  seconds_ += std::min(std::chrono::duration<double>(now - last_).count(), kMaxFrameSeconds);
  last_ = now;
  return seconds_ > kTimeoutSeconds;
}

// Each change of state restarts the timeout, so the limit applies to one state and not to the
// whole set-up.
void CombatLordContext::SetLordState(enLordState state) {
  engine::log::Info("Battle: {}", engine::EnumName(state));
  lordState = state;
  m_stateTimeout = {};
}

// Needs only combatData, so it also works when the simulation was never created. It replaces an
// error recorded earlier, and goes straight to the dialog instead of waiting for a state to notice
// the flag.
void CombatLordContext::Fail(std::string_view reason) {
  engine::log::Error("The battle {} cannot go on: {}", m_combatModeInit->combatData->BattleKnobId, reason);
  const char* text = flagCombatHasBegunRunning ? "ID_UI_COMBAT_BROKEN_OFF" : "ID_UI_COMBAT_FAILED";
  deferredErrorEvent = std::make_unique<CombatErrorEvent>(enCombatErrorCodes::None, text);
  flagUnrecoverableError = true;
  SetLordState(LORD_ErrorDialogPrompt);
}

bool CombatLordContext::Update(float) {
  MaintainCombatSubscription();
  DetectStandstill();
  // Relies on the order of enLordState: from LORD_ErrorDialogPrompt on, the battle is ending
  // anyway, and a quit must not jump over the dialog or restart the finish.
  if (m_endGameType == EndGameType::kEndGame_Quit && lordState < LORD_ErrorDialogPrompt) {
    m_endGameType = EndGameType::kEndGame_None;
    SetLordState(LORD_KnobFinishBegin);  // usually a simulation frame does this, but the simulation may have stopped
  }
  try {
    UpdateState();
  } catch (const std::exception& error) {
    // Calling Fail from a dialog or finishing state would open the dialog again and could repeat
    // without end, so such an exception goes to the caller.
    if (lordState >= LORD_ErrorDialogPrompt) throw;
    Fail(error.what());
  }
  return lordState != LORD_Done;
}

// Makes at most one transition per call. A state that waits simply returns and is asked again in
// the next frame.
void CombatLordContext::UpdateState() {
  switch (lordState) {
    case LORD_PrepBegin: return SetLordState(LORD_SharpInitBegin);
    case LORD_SharpInitBegin: StartPreKnobInitTasks(); return SetLordState(LORD_SharpInitAwait);
    case LORD_SharpInitAwait:
      // Step returns true as long as there is more to load, so loading is spread over many frames.
      if (m_preKnobInitEnumerator.Step()) return;
      m_preKnobInitEnumerator = {};
      return SetLordState(LORD_KnobPrepareBegin);
    case LORD_KnobPrepareBegin:
      CombatLordCog::GetInstance()->Shout(*simKnob, eCombatInitPhase::kCP_MainThreadInitDone);
      AddPlayers();
      SetLordState(LORD_KnobPrepareAwait);
      // This comes last, because the simulation's thread may now start to assemble and read the
      // players that AddPlayers has just recorded.
      return simKnob->SetNextPhase(WylCombatSim::PHASE_Assemble);
    case LORD_KnobPrepareAwait: return AwaitAssembly();
    case LORD_PortalSubscribeAwait:
      // There is no time limit here. The wait ends with a subscription, with fetched results or
      // with the error that HandleOnActOfSubscribingError records.
      if (flagUnrecoverableError) return SetLordState(LORD_ErrorDialogPrompt);
      if (IsReadyToRun()) SetLordState(LORD_LetTheMayhemBegin);
      return;
    case LORD_LetTheMayhemBegin:
      if (flagUnrecoverableError) return SetLordState(LORD_ErrorDialogPrompt);
      RunOrResumeKnobMayhem();
      return SetLordState(LORD_MayhemBloodAndGore);
    case LORD_MayhemBloodAndGore: return UpdateMayhem();
    case LORD_OutcomeAnimation:
      if (!IsOutcomeSeen()) return;
      simKnob->PauseGame(true);
      return SetLordState(LORD_KnobFinishBegin);
    case LORD_ErrorDialogPrompt:
      // A dialog opened by a direct call of ShowErrorMessageModal may still be visible. Prompting
      // now would report completion at once and finish the battle behind that dialog.
      if (!flagModalErrorPending) PromptError();
      return;
    case LORD_ErrorDialogAwait:
      if (flagErrorDialogComplete) SetLordState(LORD_KnobFinishBegin);
      return;
    case LORD_KnobFinishBegin: return BeginFinish();
    case LORD_KnobFinishAwait:
      // Finishing must not hang, so a missing simulation, a failed one or one that needs more than
      // 10 seconds also ends the wait.
      if (!simKnob || simKnob->phaseStatus == WylCombatSim::PHASE_DissolveComplete || simKnob->hasFailed ||
          m_stateTimeout.IsOver()) {
        SetLordState(LORD_Done);
      }
      return;
    case LORD_Done:
      if (simKnob) simKnob->SetNextPhase(WylCombatSim::PHASE_DullOld);
      return;
  }
}

// ---- Setting up the simulation

// Records the players and their settings, which the simulation's thread later passes to the library.
void CombatLordContext::AddPlayers() {
  const auto& data = *m_combatModeInit->combatData;
  const CombatStateConfig& config = GetPhases();
  PlayerManager& players = *PlayerManager::GetInstance();
  // PlayerManager is shared between battles, so the index is reset. Otherwise the check below
  // could pass with the index of an earlier battle.
  players.SetLocalPlayerIndex(-1);
  simKnob->userData.playerManagerInfos.clear();
  for (const Player& player : data.Players) {
    players.AddPlayer(*simKnob, player.Uid, WylCommon::HashUtils::sGenHash(player.Team), player.Type,
                      static_cast<SimBridge::Side>(player.Side));
  }
  players.LastChanceLocalPlayerAssignment(*simKnob);
  if (players.UnsafeLocalPlayerIndex() < 0)
    throw std::invalid_argument("The local player does not take part in the battle");
  // A second pass, because the settings are made once all players are registered and the local one
  // is determined.
  for (const Player& player : data.Players) players.InitPlayer(*simKnob, player, config);
}

const CombatStateConfig& CombatLordContext::GetPhases() const {
  const auto* config = WorldRulesFacade::Instance().worldRules->CombatStateConfig.Find(combatStateConfigId);
  if (!config) throw std::invalid_argument("CombatStateConfig not found with id=" + combatStateConfigId);
  return *config;
}

// If a stage is not ready, the whole set-up starts again later.
bool CombatLordContext::KNOBPHASER_AssembleUntilReady(SimContextKnob& knob) {
  using SimBridge::CombatStateManagerBridge, SimBridge::InitBridge, SimBridge::MapManagerBridge;
  // Runs on the simulation's thread. Settings are handed over between the numbered library stages:
  // seed and config after 1, map and energy after 2, the players after 3 and their settings after
  // 4. A retry begins again at stage 1, so each call here has to bear repetition.
  const Wyl::CCDT::SimContextId id = knob.GetInternalIdent();
  if (!InitBridge::LibraryInit(id, 1)) return false;
  CombatStateManagerBridge::LibraryCombatStateManagerSetRandomSeed(id, m_seed);
  CombatStateManagerBridge::LibraryCombatStateManagerSetConfig(id, WylCommon::HashUtils::sGenHash(combatStateConfigId));
  if (!InitBridge::LibraryInit(id, 2)) return false;
  MapManagerBridge::LibraryMapManagerSetMapName(id, m_mapName.c_str());
  CombatStateManagerBridge::LibraryCombatStateManagerEnableEnergy(id, m_useEnergy);
  if (!InitBridge::LibraryInit(id, 3)) return false;
  PlayerManager::AddPlayersToSimulation(knob);
  if (!InitBridge::LibraryInit(id, 4)) return false;
  PlayerManager::InitPlayersInSimulation(knob);
  return true;
}

void CombatLordContext::AwaitAssembly() {
  // Checked before the phase, so that a failure is reported at once and not only when the time is
  // up. Update turns both exceptions into Fail.
  if (simKnob->hasFailed) throw std::runtime_error("The simulation could not be set up");
  if (simKnob->phaseStatus != WylCombatSim::PHASE_AssembleComplete) {
    if (m_stateTimeout.IsOver()) throw std::runtime_error("The simulation was not ready in time");
    return;
  }
  const auto count = static_cast<std::int32_t>(simKnob->userData.playerManagerInfos.size());
  for (std::int32_t index = 0; index < count; ++index) CombatStateWindow::UpdatePlayer(index);
  if (auto* terrain = WylCombatSim::CombatTerrain::Instance()) terrain->PostInitialize(*simKnob);
  if (m_combatModeInit->ReplayEvents) CreateReplay();
  CombatLordCog::GetInstance()->Shout(*simKnob, eCombatInitPhase::kCP_LogicThreadInitDone);
  // Local battles and replays have no server to wait for and start directly.
  SetLordState(CombatIsNetworkCombat() ? LORD_PortalSubscribeAwait : LORD_LetTheMayhemBegin);
}

void CombatLordContext::InsertPlayer(std::int32_t index, std::int64_t uid) {
  // Changes only the user; team, type and side stay. It must happen before AddPlayers reads the
  // list, or the simulation keeps the old user. An index out of range throws.
  m_combatModeInit->combatData->Players.at(index).Uid = uid;
}

// ---- Running the battle

void CombatLordContext::MaintainCombatSubscription() {
  // Update calls this in each state, so the connection is also maintained while the battle loads.
  if (!CombatIsNetworkCombat() || !combatSubscriber) return;
  combatSubscriber->Update();
  combatHealthCare->Update(engine::time::FrameTime());
}

bool CombatLordContext::IsReadyToRun() const {
  // Fetched results count as ready, because a battle that is already over on the server needs no
  // subscription. UpdateMayhem applies the same condition, otherwise the two states would
  // alternate.
  return combatSubscriber->IsSubscribed() || combatSubscriber->FetchedCombatResults;
}

// Starts the battle, or resumes it after the connection was lost.
void CombatLordContext::RunOrResumeKnobMayhem() {
  // The exchange returns the old value, so the block runs once per battle. Later entries, after a
  // reconnection, only lift the pause.
  if (!std::exchange(flagCombatHasBegunRunning, true)) {
    simKnob->epochInfo.BattleMayhemBegun();
    simKnob->SetNextPhase(WylCombatSim::PHASE_Running);
    PlayerManager::GetInstance()->StartCombatForLocalPlayer(*simKnob);
  }
  // Lifts only the pause that UpdateMayhem set for a lost connection, and leaves a pause with
  // another cause in place.
  if (std::exchange(flagKnobPausedWhileReconnect, false)) simKnob->PauseGame(false);
}

void CombatLordContext::StartForLocalPlayer() {
  if (!flagCombatHasBegunRunning) return;  // the player takes over when the battle begins
  PlayerManager& players = *PlayerManager::GetInstance();
  const std::int32_t index = players.GetPlayerIndexFromUID(*simKnob, LocalPlayerUtils::uid());
  if (index >= 0 && !players.getPlayerInfo(*simKnob, index)->m_requestedType)
    players.StartCombatForLocalPlayer(*simKnob);
}

// Asks the server for the battle's results, which exist if it has ended the battle while this client was disconnected
// or suspended.
void CombatLordContext::FetchResults(std::function<void(bool isOver)> onReply) {
  // The context may be gone when the reply arrives; then onReply is not called. Results are stored
  // before onReply, so IsReadyToRun already sees them.
  Hux::Zentro::Hub::Find<WorldManager>()->FetchCombatResults(
      cidContinent, simKnob->GetFriendlyIdent().PackToString(),
      [weak = weak_from_this(), onReply = std::move(onReply)](const WorldAPI::CombatResults& results) {
        const auto self = weak.lock();
        if (!self) return;
        if (results) self->combatSubscriber->FetchedCombatResults = results;
        onReply(results != nullptr);
      });
}

void CombatLordContext::UpdateMayhem() {
  // The end is checked first, so a decided battle shows its outcome even if the simulation fails
  // or the connection drops in the same frame.
  if (IsCombatComplete()) {
    combatSubscriber->NoticeCombatHasEnded();
    SetLordState(LORD_OutcomeAnimation);
  } else if (simKnob->hasFailed) {
    Fail("the simulation has stopped");
  } else if (CombatIsNetworkCombat() && !combatSubscriber->IsSubscribed() && !combatSubscriber->FetchedCombatResults) {
    // Remembers the cause of the pause. The way back leads through LORD_PortalSubscribeAwait and
    // LORD_LetTheMayhemBegin to RunOrResumeKnobMayhem.
    flagKnobPausedWhileReconnect = true;
    simKnob->PauseGame(true);
    SetLordState(LORD_PortalSubscribeAwait);
  } else if (flagUnrecoverableError) {
    SetLordState(LORD_ErrorDialogPrompt);
  } else {
    // A network can fail without closing the connection, so that the server does not receive the player's cards.
    const bool isServerSilent = simKnob->epochInfo.SyncTickLate && !simKnob->epochInfo.isAfterLongFrame;
    if (isServerSilent && combatSubscriber->IsSubscribed()) combatSubscriber->Reconnect();
    UpdateTakeOverFromAI();
  }
}

void CombatLordContext::UpdateTakeOverFromAI() {
  // OnEnteredForeground clears snapshotApplied, so the player takes over only from a state of the
  // battle that arrived after the return.
  if (!m_takeOverFromAI || !simKnob->snapshotApplied || !combatSubscriber->IsSubscribed()) return;
  m_takeOverFromAI = false;
  PlayerManager::GetInstance()->LocalPlayerReconnected(*simKnob);
}

// The window reports when the animation is over. Without a window there is no animation.
bool CombatLordContext::IsOutcomeSeen() const { return isOutcomeAnimComplete || !CombatStateWindow::Instance(); }

// Also reached after a failed set-up, hence the null checks.
void CombatLordContext::BeginFinish() {
  EnableAIForLocalPlayer();
  if (combatSubscriber) combatSubscriber->NoticeCombatHasEnded();
  SetLordState(LORD_KnobFinishAwait);
  if (simKnob) simKnob->SetNextPhase(WylCombatSim::PHASE_Dissolve);
}

// ---- Errors

void CombatLordContext::PromptError() {
  // Both the flag and the state are set before the call, because ShowErrorMessageModal can run the
  // callback immediately, and a later reset would lose the answer.
  flagErrorDialogComplete = false;
  SetLordState(LORD_ErrorDialogAwait);
  ShowErrorMessageModal(nullptr, [this] { flagErrorDialogComplete = true; });
}

// Some connection errors have their own text, whose id ends with the error.
static std::string GetLocalizedSubscribeErrorIfExists(const std::string& error, enCombatErrorCodes code) {
  // For "unknown_battle" the id is ID_UI_COMBAT_SUBSCRIBE_ERROR_unknown_battle. If no such text
  // exists, the general one is used with the error inserted. The code is appended in hexadecimal,
  // so 26 appears as (err#1A).
  const std::string id = "ID_UI_COMBAT_SUBSCRIBE_ERROR_" + error;
  const std::string text = Localizer::HasString(id)
                               ? Localizer::GetString(id)
                               : Localizer::Substitute("ID_UI_COMBAT_SUBSCRIBE_ERROR", "text", error);
  return fmt::format("{} (err#{:X})", text, static_cast<std::uint32_t>(code));
}

void CombatLordContext::ShowErrorMessageModal(const CombatErrorEvent* error, std::function<void()> cbDone) {
  // A given error is skipped once the battle has already failed. A null error is not, since it
  // asks for the very error that set the flag.
  const bool isShown = flagModalErrorPending || (error && flagUnrecoverableError);
  if (isShown) return cbDone();
  // The record is moved out, so a second call finds nothing to show. This local keeps it alive
  // while error points into it.
  const auto recordedError = error ? nullptr : std::move(deferredErrorEvent);
  if (!error) error = recordedError.get();
  if (!error) return cbDone();
  flagModalErrorPending = true;
  const GenericModal::InitInfo info{.title = "ID_ERROR",
                                    .msg = error->strModalErrorMessage,
                                    .leftButtonText = "ID_UI_OKAY",
                                    .closeOnBGTap = false,
                                    .closingIsNo = true};
  GenericModal::Open(info, [weak = weak_from_this(), cbDone = std::move(cbDone)](bool) {
    const auto self = weak.lock();
    if (!self) return;
    self->flagModalErrorPending = false;
    // Closing the dialog ends the battle even if the error was never recorded: the states move on
    // to PromptError, which finds no record and completes at once.
    self->flagUnrecoverableError = true;
    self->deferredErrorEvent = nullptr;  // one message is enough
    cbDone();
  });
}

// Waits and then asks the server whether the battle is over, since a subscription also fails when
// the battle has ended. Only if it is not over is the error recorded. The lambda record uses a
// plain this, which holds because both callbacks lock the weak pointer first.
void CombatLordContext::HandleOnActOfSubscribingError(enCombatErrorCodes code, const std::string& message) {
  const auto record = [this, code](const std::string& text) {
    deferredErrorEvent = std::make_unique<CombatErrorEvent>(code, text);
    flagUnrecoverableError = true;
  };
  const auto& config = BalanceDataFacade::Instance().Section(&BalanceData::client_config);
  // The setting is in seconds: 1.5 becomes 1500 milliseconds.
  const int timeoutMS = static_cast<int>(std::lround(config.CombatSubscribeFailFetchTimeout * 1000));
  if (timeoutMS <= 0 && code == enCombatErrorCodes::COMBATERR_ProdderFlatOutFailed) {
    return record(GetLocalizedSubscribeErrorIfExists(message, code));
  }
  Hux::Coroutines::SetTimeout(
      [weak = weak_from_this(), record, message] {
        const auto self = weak.lock();
        if (!self || !self->simKnob) return;
        self->FetchResults([record, message](bool isOver) {
          if (!isOver) record(message);
        });
      },
      timeoutMS);
}

}  // namespace WylGameplay
