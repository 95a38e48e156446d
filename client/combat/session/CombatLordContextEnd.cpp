/*
 * Handles what reaches a battle from outside its states: the player's requests, the app's moves to
 * the background and back, and the teardown. In a server battle, commands travel through
 * SendCommand, while a local one is changed directly. OnEnteredBackground notes who was playing
 * and when, and OnEnteredForeground uses both to decide whether the player or the computer goes
 * on. For the teardown, Dispose detaches the context and Destroy ends the simulation; stage and
 * scene are removed separately, so they can outlast it.
 */
#include "client/combat/channel/CombatSubscriber.h"
#include "client/combat/scene/field/CombatCameraIntroOutroManager.h"
#include "client/combat/session/CombatDesyncDetection.h"
#include "client/combat/session/CombatLordCog.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/sim/PVPCommands.h"
#include "client/combat/sim/SimChassisBridge.h"
#include "client/combat/sim/SimulacrumDepot.h"
#include "client/core/runtime/BugsnagNox.h"
#include "client/core/runtime/Time.h"
#include "client/kernel/GameFlowEvents.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/ClientConfig.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/hud/ToasterManager.h"
#include "engine/core/Enum.h"
#include "engine/scene/World.h"

namespace WylGameplay {

using WylCommon::GameFlowEvents;

// Only stores the request, so a second call before the next Update replaces the first.
void CombatLordContext::EndGame(EndGameType type) {
  BugsnagNox::LeaveBreadcrumb("CombatLordContext EndGame: " + std::string(engine::EnumName(type)));
  m_endGameType = type;
}

void CombatLordContext::DispatchEmote(const std::string& faction, std::int32_t emoteType) {
  if (!CombatIsNetworkCombat()) return;  // nobody would see it
  const std::int32_t player = PlayerManager::GetInstance()->LocalPlayerIndex();
  SendCommand(WylCombatSim::PVPCommands::GetObserverData(*simKnob, player, faction, emoteType));
  simKnob->metricsInfo.RecordEvent(WylCombatSim::KnobMetrics::CombatEmoteSent, simKnob->frameInfoNextLogic.frameNumber);
}

void CombatLordContext::KillBuilding(bool isOwnSide) {
  if (!CombatIsNetworkCombat()) {
    // The library takes 0 for the own side and 1 for the opponent's.
    SimBridge::SimChassisBridge::LibrarySimKillBuilding(simKnob->GetInternalIdent(), isOwnSide ? 0 : 1);
    return;
  }
  const std::int32_t me = PlayerManager::GetInstance()->LocalPlayerIndex();
  // The players alternate between the sides, and the first one of each side owns its buildings.
  const std::int32_t ownSide = me % 2;
  // Player 3 is on side 3 % 2 = 1, so their opponent's buildings belong to player 1 - 1 = 0.
  SendCommand(WylCombatSim::PVPCommands::GetKillBuildingData(*simKnob, isOwnSide ? ownSide : 1 - ownSide));
  simKnob->metricsInfo.RecordEvent(WylCombatSim::KnobMetrics::DebugKillBldgSent,
                                   simKnob->frameInfoNextLogic.frameNumber);
}

void CombatLordContext::SendCommand(engine::Json command) const {
  PortalCombatConnector* connection = GetCombatConnection();
  // A command issued without a connection is dropped, not queued for later.
  if (connection) connection->combatComms.SendMessage(PortalCombatMessages::MessageCombatCommand, std::move(command));
}

// ---- Background and foreground

// Pauses a battle that runs on this device alone. In a battle on a server, the computer may take over until the player
// returns.
void CombatLordContext::OnEnteredBackground() {
  if (!simKnob) return;
  m_unpauseOnForeground = false;
  m_humanWhenBackgrounding = std::exchange(m_takeOverFromAI, false);  // true: the player was about to take over
  m_backgroundedTime = Hux::Time::NowMS();
  if (!simKnob->IsNetworkedCombat()) {
    // A battle that was already paused stays paused after the return.
    m_unpauseOnForeground = !simKnob->IsGamePaused();
    if (m_unpauseOnForeground) simKnob->PauseGame(true);
    return;
  }
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::COMBAT_LEAVE_ON_BACKGROUND)) return;
  WylApp::CombatDesyncDetection::GetInstance()->PauseUntilNextSnapshot();
  bool wasHuman = false;
  if (PlayerManager::GetInstance()->EndCombatForLocalPlayer(*simKnob, wasHuman)) {
    GameFlowEvents::GetInstance()->ShoutEvent(WylCommon::GAMEFLOW_EnteredBackground);
  }
  // Combined with the earlier value, because a player who leaves again before taking over is still
  // replaced by the computer, and wasHuman alone would forget them.
  m_humanWhenBackgrounding |= wasHuman;
}

void CombatLordContext::OnEnteredForeground() {
  if (!simKnob) return;
  if (auto* toasts = ToasterManager::Instance()) toasts->ClearAllToasts();
  const auto& config = BalanceDataFacade::Instance().Section(&BalanceData::client_config);
  const auto timeoutMS = static_cast<std::int64_t>(config.CombatEnteredForegroundTakeoverTimeout * 1000);
  // With a timeout of 30 seconds, a player who returns after 30000 milliseconds still takes over,
  // and one who returns after 30001 leaves the battle to the computer.
  const bool isHumanBack = m_humanWhenBackgrounding && Hux::Time::NowMS() - m_backgroundedTime <= timeoutMS;
  GameFlowEvents::GetInstance()->ShoutEvent(isHumanBack ? WylCommon::GAMEFLOW_EnteredForegroundForHuman
                                                        : WylCommon::GAMEFLOW_EnteredForegroundForAI);
  if (simKnob->IsNetworkedCombat()) {
    m_takeOverFromAI = isHumanBack;
    // Cleared so that UpdateTakeOverFromAI waits for a new snapshot. The resync request below asks
    // the server for the current state, and its direct reply is ignored.
    simKnob->snapshotApplied = false;
    if (CombatIsNetworkCombat() && combatSubscriber) {
      combatSubscriber->portalCombatConn->combatMessaging.CombatSendResyncRequest(
          m_combatModeInit->combatData->BattleKnobId, LocalPlayerUtils::uid(), [](const auto&...) {});
    }
    simKnob->epochInfo.OnEnteredForeground();
  } else if (std::exchange(m_unpauseOnForeground, false)) {
    simKnob->PauseGame(false);
  }
  m_backgroundedTime = 0;
  // Reset so that a further return without a preceding departure does not hand over control.
  m_humanWhenBackgrounding = false;
}

// ---- Teardown

void CombatLordContext::EnableAIForLocalPlayer() {
  // Both BeginFinish and Dispose come here, so it has to tolerate a second call and a battle
  // without a simulation.
  if (!simKnob) return;
  bool wasHuman = false;
  PlayerManager::GetInstance()->EndCombatForLocalPlayer(*simKnob, wasHuman);
}

void CombatLordContext::Dispose() {
  flagUnrecoverableError = false;
  deferredErrorEvent = nullptr;
  WylCommon::IProfiler* profiler = simKnob ? simKnob->profiler.get() : nullptr;
  if (profiler) profiler->BeginSample("CombatLordContext.Dispose", /*emitConsoleLog=*/false);
  EnableAIForLocalPlayer();
  // Counterpart of AttachEarlobe in the constructor, which registered a plain pointer. It must be
  // removed before this object is deleted.
  WylApp::SimulacrumAdmin::GetInstance()->DetachEarlobe(this);
  // Repeats the notice of UpdateMayhem and BeginFinish for a battle that is torn down before it
  // reaches them.
  if (combatSubscriber) combatSubscriber->NoticeCombatHasEnded();
  if (profiler) profiler->EndSample();
}

void CombatLordContext::Destroy() {
  if (std::exchange(m_destroyed, true)) return;
  GameFlowEvents::GetInstance()->ShoutEvent(WylCommon::GAMEFLOW_CloseCombatUI);
  // DestroyContext names no simulation. If this context failed because another simulation existed,
  // going on would destroy that one.
  if (!simKnob) return;
  CombatLordCog::GetInstance()->RemoveContext(*this);
  WylCombatSim::SimulacrumDepot::GetInstance()->DestroyContext();
}

// Moves the camera straight back from the point it looks at.
void CombatLordContext::DoCameraOutro() {
  auto* flights = CombatCameraIntroOutroManager::Instance();
  if (!CombatRootObj || !flights || !flights->CameraDirector) return;
  const GroundCameraDirector& director = *flights->CameraDirector;
  if (!director.CameraRigTransform()) return;  // the battle has never begun
  const engine::Vector3 lookAt = director.CurrentLookAtPoint();
  const engine::Vector3 position = director.CameraRigTransform()->Position();
  // Adds 100 units along the line of sight. From (0, 30, -40), looking at the origin, the
  // direction is (0, 0.6, -0.8) and the camera flies to (0, 90, -120).
  flights->DoOutro(position + glm::normalize(position - lookAt) * 100.0f, lookAt);
}

// The member is cleared as well, so a later DoCameraOutro finds no stage and returns.
void CombatLordContext::DestroyStage() { engine::Destroy(std::exchange(CombatRootObj, nullptr)); }

void CombatLordContext::UnloadScene() {
  if (m_scene.empty()) return;
  // The exchange empties the name, so a second call returns early.
  engine::World::Instance().UnloadScene(std::exchange(m_scene, {}));
}

void CombatLordContext::DestroyAndUnloadScene() {
  // Does nothing if the simulation was already ended by an earlier call, so this also serves to
  // remove a scene that was kept.
  Destroy();
  UnloadScene();
}

}  // namespace WylGameplay
