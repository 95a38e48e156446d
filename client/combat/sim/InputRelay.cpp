/*
 * Turns a press or drop on the battlefield into a deploy with a future logic frame, hands it to
 * the local simulation and, in networked battles, to the server as well. Ordinary deploys go
 * through AddTapEvent, which passes them on at once or holds them until the battle accepts
 * deploys. Sent deploys wait in m_dispatchedEvents until InputEventReceived finds the matching
 * confirmation or the per-update check reports them late. Previews need the thread pointer that
 * ComSimMember_Prepare sets and ComSimMember_Finish clears.
 */
#include "client/combat/sim/InputRelay.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <mutex>
#include <span>
#include <utility>

#include "client/combat/hud/deploy/CombatDeployBar.h"
#include "client/combat/scene/EntityConfigManager.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/DeployBarManager.h"
#include "client/combat/session/EntityDeployManager.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/sim/InputBridge.h"
#include "client/combat/sim/MemberManager.h"
#include "client/combat/sim/PVPCommands.h"
#include "client/combat/sim/SimLogicThread.h"
#include "client/core/data/Dot.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "engine/core/Log.h"
#include "engine/core/Saturate.h"

using SimBridge::InputBridge;
using WylGameplay::DeployBarManager;

namespace WylCombatSim {

// Rounds to the nearest frame instead of truncating: at 30 frames per second, 0.29 s is 8.7 frames
// and becomes 9.
static std::int32_t ToFrames(float seconds) {
  return engine::Saturate<std::int32_t>(std::nearbyint(seconds * SimContextKnob::TARGET_FPS));
}

// Returns the number of frames within which the server must confirm a deploy; 0: no limit.
static std::int32_t ResponseTimeoutFrames() {
  return ToFrames(BalanceDataFacade::Instance().Section(&BalanceData::client_config).CombatInputResponseTimeout);
}

void InputRelay::ComSimMember_Prepare(MemberManager& mgrMembers) {
  m_simLogicThread = &mgrMembers.GetMember<SimLogicThread>();
  mgrMembers.GetApparatus().Apparatus_Cog<WylApp::SimulacrumAdmin>()->AttachEarlobe(this);
}

void InputRelay::ComSimMember_Finish(MemberManager& mgrMembers) {
  mgrMembers.GetApparatus().Apparatus_Cog<WylApp::SimulacrumAdmin>()->DetachEarlobe(this);
  m_simLogicThread = nullptr;
}

void InputRelay::ComSimMember_NotifyKnobDeath(MemberManager&, SimContextKnob&) {
  // Deploys that were held or unconfirmed must not carry over into the next battle. m_inputKnob
  // needs no reset, because a weak pointer no longer locks once its battle is destroyed.
  m_earlyEvents.clear();
  m_dispatchedEvents.clear();
}

// ---- Input on the battlefield

void InputRelay::HandlePress(const Vec3& position, const SimContextKnob& knob, bool tap) {
  // A negative index counts as player 0.
  const std::int32_t playerIdx = std::max(0, DeployBarManager::GetInstance()->GetCurrentPlayerIdx(knob));
  if (DeployBarManager::GetInstance()->GetCurrentUnitIndex(knob, playerIdx) < 0 || !CombatDeployBar::OnPressDeploy)
    return;
  CombatDeployBar::OnPressDeploy(playerIdx, {position.x, position.y, position.z}, tap);
}

bool InputRelay::HandleDragDrop(const Vec3& position, SimContextKnob& knob, std::int32_t playerIdx,
                                std::shared_ptr<DeployPreview> preview) {
  // Deploy looks up the selected slot itself, so the selection may be cleared only afterwards.
  const bool isDeployed = Deploy(position, knob, playerIdx, std::move(preview));
  CombatDeployBar::ClearSelection(playerIdx);
  return isDeployed;
}

bool InputRelay::Deploy(const Vec3& position, SimContextKnob& knob, std::int32_t playerIdx,
                        std::shared_ptr<DeployPreview> preview) {
  const std::int32_t slot = DeployBarManager::GetInstance()->GetCurrentUnitIndex(knob, playerIdx);
  if (slot < 0) return false;
  std::int32_t remainingFrames = 0;
  float remainingEnergy = 0;
  DeployBarManager::GetInstance()->RemainingTime(knob, playerIdx, slot, remainingFrames, remainingEnergy);
  if (!ValidForDeploy(knob, playerIdx, slot, remainingEnergy, position)) return false;
  // The remaining frames postpone a card that ValidForDeploy let through early: at frame 500, with
  // a delay of 15 and 6 frames remaining, the deploy is set for frame 521.
  const std::int32_t frame = knob.frameInfoGameplay.frameNumber + DeployDelayFrames() + remainingFrames;
  // The local step comes first, so that a deploy refused here is never sent to the server.
  if (!AddTapEvent(knob, slot, position, playerIdx, frame, std::move(preview))) return false;

  if (!knob.IsNetworkedCombat()) {
    knob.metricsInfo.RecordEvent(KnobMetrics::DeployLocalSent, frame);
    return true;
  }
  engine::Json payload;
  // The call also fills `payload`, whose fields InputEventReceived later compares with the
  // confirmation.
  SendCommand(PVPCommands::GetTapInputData(knob, slot, position, playerIdx, frame, payload));
  knob.metricsInfo.RecordEvent(KnobMetrics::DeployRequestSent, frame);
  // With a timeout of 0 nothing is tracked, as no entry could ever become late.
  if (ResponseTimeoutFrames() != 0) {
    m_inputKnob = knob.weak_from_this();
    m_dispatchedEvents.push_back(std::move(payload));
  }
  return true;
}

bool InputRelay::ValidForDeploy(const SimContextKnob& knob, std::int32_t playerIdx, std::int32_t slot,
                                float remainingEnergy, const Vec3& position) const {
  const auto& config = config::CombatConfigManager::Instance()->Data;
  // With an allowance of 0.5, a card that lacks 0.3 energy passes and one that lacks 0.7 is
  // refused. Without a config, any missing energy is refused.
  if (remainingEnergy > 0 && remainingEnergy > (config ? config->DeployPreEnergyAllowance : 0)) return false;
  return InputBridge::LibSimValidForDeploy(knob.simContextId, playerIdx, slot, position);
}

std::int32_t InputRelay::DeployDelayFrames() {
  const auto& config = config::CombatConfigManager::Instance()->Data;
  return config ? ToFrames(config->MultiPlayerDeployDelaySeconds) : 0;
}

// ---- Deploys of all players

// Checks a deploy, because other clients' deploys come from the network.
static bool IsPlausible(const SimContextKnob& knob, std::int32_t slot, const Vec3& position, std::int32_t playerIdx,
                        std::int32_t frame) {
  // With two entries in playerManagerInfos, players 0 and 1 pass and 2 fails. NaN and infinite
  // coordinates must stop here, since the bridge forwards the position unchanged.
  return slot >= 0 && slot < LoadoutInfo::NUM_DEPLOY_HAND_SLOTS && frame >= 0 && playerIdx >= 0 &&
         static_cast<std::size_t>(playerIdx) < knob.userData.playerManagerInfos.size() && std::isfinite(position.x) &&
         std::isfinite(position.y) && std::isfinite(position.z);
}

// Returns false for an implausible deploy or one that the simulation refuses. True can also mean
// that the deploy is only held, without its preview and with its original frame, until
// SimLogic_ApplyForeLogicSnapshot passes it on.
bool InputRelay::AddTapEvent(SimContextKnob& knob, std::int32_t slot, const Vec3& position, std::int32_t playerIdx,
                             std::int32_t frame, std::shared_ptr<DeployPreview> preview) {
  if (!IsPlausible(knob, slot, position, playerIdx, frame)) {
    WylCommon::WylLogger::GetLogger<InputRelay>().Error("Invalid deploy: slot={0} player={1} frame={2}", slot,
                                                        playerIdx, frame);
    return false;
  }
  if (!DeployBarManager::GetInstance()->validForDeploy(knob)) {
    m_earlyEvents.push_back({frame, position, knob.simContextId, playerIdx, slot});
    return true;
  }
  if (!InputBridge::LibSimHandleTapInput(knob.simContextId, slot, position, playerIdx, frame)) return false;
  const UniqId unit = DeployBarManager::GetInstance()->GetUniqId(knob, playerIdx, slot);
  // The entry is added only after the simulation has accepted, so a refused deploy leaves none
  // behind. A unit without a config still counts as deployed.
  if (const EntityConfig* config = EntityConfigManager::Instance().GetEntityConfigByID(unit)) {
    WylGameplay::EntityDeployManager::GetInstance()->addEntry(std::move(preview), *config, playerIdx, slot);
  }
  return true;
}

void InputRelay::SimLogic_ApplyForeLogicSnapshot(SimContextKnob& knob, const SimLogicFrame&) {
  if (m_earlyEvents.empty() || !DeployBarManager::GetInstance()->validForDeploy(knob)) return;
  // The predicate runs once for each event, so no held deploy is submitted twice. Events of other
  // battles stay in the list; those of this battle are removed whatever the simulation answers.
  std::erase_if(m_earlyEvents, [&](const InputEvent& event) {
    if (event.knobId != knob.simContextId) return false;
    InputBridge::LibSimHandleTapInput(event.knobId, event.slot, event.position, event.playerIdx, event.frame);
    return true;
  });
}

void InputRelay::SendCommand(engine::Json command) {
  if (const auto lord = WylGameplay::CombatLordContext::CurrentCombatContext()) lord->SendCommand(std::move(command));
}

// ---- Confirmations from the server

void InputRelay::InputEventReceived(const engine::Json& payload) {
  // All three fields must agree: a deploy sent for frame 521, player 0, slot 2 is not confirmed by
  // a message about slot 3. Messages that match nothing are ignored, and one message removes at
  // most one entry.
  const auto found = std::ranges::find_if(m_dispatchedEvents, [&](const engine::Json& sent) {
    return std::ranges::all_of(std::array{"frame", "playerIdx", "deployBarIndex"}, [&](const char* key) {
      return Hux::Dot::Integer(key, sent) == Hux::Dot::Integer(key, payload);
    });
  });
  if (found != m_dispatchedEvents.end()) m_dispatchedEvents.erase(found);
}

void InputRelay::ComSimMember_EngineUpdateTimestep(MemberManager&, float) {
  if (m_dispatchedEvents.empty()) return;
  const auto knob = m_inputKnob.lock();
  if (!knob) return;
  const std::int64_t currentFrame = knob->frameInfoGameplay.frameNumber;
  const std::int64_t timeout = ResponseTimeoutFrames();
  // The wait counts from the frame in which the deploy takes effect, not from when it was sent.
  // With a timeout of 60, a deploy for frame 521 is late from frame 582 on. Each update reports at
  // most one.
  const auto lateEvent = std::ranges::find_if(m_dispatchedEvents, [&](const engine::Json& sent) {
    return currentFrame - Hux::Dot::Integer("frame", sent) > timeout;
  });
  if (lateEvent == m_dispatchedEvents.end()) return;
  // Read before the erase, which invalidates the iterator.
  const std::int64_t frame = Hux::Dot::Integer("frame", *lateEvent);
  m_dispatchedEvents.erase(lateEvent);
  engine::log::Error("error: LogInputEvents not received. currentFrame={} eventFrame={} delta={} timeout={}",
                     currentFrame, frame, currentFrame - frame, timeout);
}

// ---- Previews

bool InputRelay::GetDeployPreview(DeployPreviewData& data, const Vec3& position, std::int32_t squadSize,
                                  std::int32_t playerIdx, const SimContextKnob& knob) {
  // A negative size would turn into a huge number in the cast, so it is raised to 0 first.
  const auto size = static_cast<std::size_t>(std::max(0, squadSize));
  data.positions.assign(size, Vec3());
  data.willCover.assign(size, 0);
  data.fixedPosition = {};
  const std::int32_t slot = DeployBarManager::GetInstance()->GetCurrentUnitIndex(knob, playerIdx);
  // Holds the simulation thread's lock during the query. The slot is looked up beforehand to keep
  // the locked part short.
  const std::lock_guard lock(*m_simLogicThread);
  return m_simChassisBridge.LibSimGetDeployPreview(knob.simContextId, data.positions, data.willCover,
                                                   data.fixedPosition, position, slot, playerIdx);
}

std::int32_t InputRelay::GetDeployThreats(std::vector<EntityId>& ids, std::int32_t maxIds, const Vec3& position,
                                          std::int32_t playerIdx, const SimContextKnob& knob) {
  ids.assign(static_cast<std::size_t>(std::max(0, maxIds)), EntityId());
  // The simulation writes plain 64-bit numbers directly into `ids` through the span, so an
  // EntityId must be no larger than its number, or the elements would no longer line up. `ids`
  // keeps its full length, so callers must go by the returned count.
  static_assert(sizeof(EntityId) == sizeof(std::uint64_t));
  const std::span numbers(&ids.data()->idEnt, ids.size());
  return m_simChassisBridge.LibSimGetDeployThreats(
      knob.simContextId, numbers, position, DeployBarManager::GetInstance()->GetCurrentUnitIndex(knob, playerIdx),
      playerIdx);
}

void InputRelay::SetShowCoverPotential(bool show, std::int32_t playerIdx, const SimContextKnob& knob) {
  m_simChassisBridge.LibSimSetShowCoverPotential(
      knob.simContextId, DeployBarManager::GetInstance()->GetCurrentUnitIndex(knob, playerIdx), playerIdx, show);
}

bool InputRelay::DebugDeploy(SimContextKnob& knob, UniqId unitId, const Vec3& position, std::int32_t playerIdx) {
  // Skips the card, energy and delay checks of Deploy. The command sent afterwards is not tracked,
  // so a missing confirmation is not reported.
  if (!InputBridge::LibSimDebugDeployInput(knob.simContextId, unitId, position, /*level=*/1, playerIdx,
                                           /*deployFrame=*/0))
    return false;
  if (knob.IsNetworkedCombat()) {
    SendCommand(PVPCommands::GetDebugDeployData(knob, unitId, position, playerIdx));
    knob.metricsInfo.RecordEvent(KnobMetrics::DebugDeploySent, knob.frameInfoNextLogic.frameNumber);
  }
  return true;
}

}  // namespace WylCombatSim
