/*
 * Keeps the state of one battle and moves its frames between the simulation's thread and the
 * screen. The producing side takes a frame from the pool, numbers it and appends it to the ready
 * list; the main thread takes it from there, and SetCurrentFrame returns it to the pool two frames
 * later. Changing the phase, adding a frame and taking one each notify the SimLogicThread, so that
 * it checks again whether there is work.
 */
#include "client/combat/sim/SimContextKnob.h"

#include "client/combat/scene/entity/SimEntityManager.h"
#include "client/combat/sim/KnobTicker.h"
#include "client/combat/sim/KnobTickerBridge.h"
#include "client/combat/sim/SimLogicThread.h"
#include "client/combat/sim/SimulacrumLogic.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "engine/core/NotifyAll.h"

namespace WylCombatSim {

static SimLogicThread* FindSimLogicThread() {
  SimulacrumLogic* logic = SimulacrumLogic::GetInstance();
  return logic ? &logic->GetMember<SimLogicThread>() : nullptr;
}

// The thread is looked up once, here. A knob created while there is no SimulacrumLogic keeps a
// null pointer and never notifies anyone.
SimContextKnob::SimContextKnob(IKnobPhaser* phaser, DepotFramePool& poolFrames, Wyl::CCDT::SimContextId simContextId,
                               std::shared_ptr<const CombatInstanceData> combatInitData,
                               SimBridge::enSimContextTypes simContextType,
                               std::shared_ptr<WylCommon::IProfiler> profiler)
    : profiler(std::move(profiler)),
      simContextType(simContextType),
      simContextId(simContextId),
      poolFrames(poolFrames),
      cbKnobPhaser(phaser),
      combatInitData(std::move(combatInitData)),
      simLogicThread(FindSimLogicThread()) {}
SimContextKnob::~SimContextKnob() = default;

bool SimContextKnob::IsNetworkedCombat() const {
  // This relies on the order of the enum: the types from SIMCTXT_Combat_SingleAgainstAI up to
  // SIMCTXT_Combat_Replay count as local, so the position of a new type decides what it is.
  return simContextType < SimBridge::SIMCTXT_Combat_SingleAgainstAI ||
         simContextType > SimBridge::SIMCTXT_Combat_Replay;
}

void SimContextKnob::SetNextPhase(enKnobPhase phase) {
  // Stored before the notification, so that the thread finds the new phase when it looks.
  phaseStatus = phase;
  if (simLogicThread) simLogicThread->KnobStateChanged();
}

const std::shared_ptr<ILogicExecutor>& SimContextKnob::Knob_GetExecutor(MemberManager& mgrMembers) {
  // Created on first use and then kept, so later calls get the same executor and their
  // `mgrMembers` is ignored.
  if (!knobExecutor) knobExecutor = std::make_shared<KnobTicker>(*this, mgrMembers);
  return knobExecutor;
}

SimLogicFrame& SimContextKnob::PRODUCING_GetEmptyFrameForLogicProcessing(int fastForwardFrame) {
  SimLogicFrame& frame = poolFrames.AcquireItem();
  // Pooled frames still hold the data of an earlier use, so they are reset before the new values
  // go in.
  frame.simBlob.Resetenizer();
  frame.simBlobFable.SIMDATA_ResetMinimalist();
  // With 10 as the next frame and a fast-forward to 40, this frame becomes 40 at about 1.33
  // seconds and the counter ends at 41. Without a fast-forward, the frame is 10 and the counter
  // ends at 11.
  if (fastForwardFrame != INVALID_FRAME_NUMBER) {
    frameInfoNextLogic.SetNextLogicValues(fastForwardFrame,
                                          secondsPerLogicFrame * static_cast<float>(fastForwardFrame));
  }
  frame.simBlob.tickInfo = {frameInfoNextLogic.frameNumber, frameInfoNextLogic.logicTime};
  frame.simBlob.timeWarpInfo.fastForwardFrame = fastForwardFrame;
  const int next = frameInfoNextLogic.frameNumber + 1;
  // The time is computed from the frame number instead of being added up, so rounding errors do
  // not accumulate over a long battle.
  frameInfoNextLogic.SetNextLogicValues(next, secondsPerLogicFrame * static_cast<float>(next));
  return frame;
}

void SimContextKnob::PRODUCING_IncludeReadyFrame(SimLogicFrame& frame) {
  listReadyFrames.AppendLogicFutureFrame(frame);
  if (simLogicThread) simLogicThread->KnobStateChanged();  // another frame may be needed
}

SimLogicFrame* SimContextKnob::CONSUMING_GetGameplayFrame() {
  SimLogicFrame* frame = listReadyFrames.RetrieveFrontmostFrame();
  // Taking a frame makes room in the list, so the thread may have to compute another one.
  if (simLogicThread) simLogicThread->KnobStateChanged();
  return frame;
}

void SimContextKnob::FrameInfoGameplay::SetCurrentFrame(SimLogicFrame& frame) {
  // Two frames are held: with 7 stale and 8 current, setting 9 returns 7 to the pool and keeps 8
  // as the stale one. The argument must not be the current frame, which would then sit in both
  // slots.
  if (frameStale) frameStale->ReturnToPool();
  frameStale = frameCurrent;
  frameCurrent = &frame;
  frameNumber = frame.simBlob.tickInfo.tickFrame;
  gameTime = frame.simBlob.tickInfo.tickTime;
}

void SimContextKnob::DiscardingKnob() {
  // INVALID_FRAME_NUMBER means that no frame is kept. The userData pointers are cleared next,
  // because they may refer to the frames that the loop below gives back for reuse.
  listReadyFrames.PurgeFrames(INVALID_FRAME_NUMBER);
  userData.playerInfos = nullptr;
  userData.deployBarInfo.cachedRef_lastAppliedLogicFrame = nullptr;
  for (SimLogicFrame** frame : {&frameInfoGameplay.frameCurrent, &frameInfoGameplay.frameStale}) {
    // The slot is emptied as its frame is returned, so a second call returns nothing twice.
    // frameNumber and gameTime keep their last values.
    if (*frame) std::exchange(*frame, nullptr)->ReturnToPool();
  }
}

void SimContextKnob::InvokeStompAndZoom(int nextLogicFrame, float nextLogicTime) {
  // The counter, the ready list, the epoch and the action queue must all move to the same frame.
  // Otherwise, frames or actions from before the jump could mix with those after it.
  frameInfoNextLogic.SetNextLogicValues(nextLogicFrame, nextLogicTime);
  listReadyFrames.PurgeFrames(nextLogicFrame);
  epochInfo.ExplicitEpochTime(nextLogicTime);
  actionQueue.PurgeFutureActionsUpToFrameNumber(nextLogicFrame);
}

void SimContextKnob::QueueFutureAction(int frame, std::shared_ptr<IFutureAction> action, bool postTick) {
  if (postTick) {
    actionQueue.QueueActionForPostTick(frame, std::move(action));
  } else {
    actionQueue.QueueActionForPrepTick(frame, std::move(action));
  }
}

void SimContextKnob::QueueFutureAction(std::shared_ptr<IFutureAction> action, bool postTick) {
  // The counter moves on as soon as a frame is handed out: while frame 10 is being computed it is
  // already 11, so an action queued then belongs to frame 11.
  QueueFutureAction(frameInfoNextLogic.frameNumber, std::move(action), postTick);
}

// Despite their names, the queue's "PostTick" actions run before the simulation's step, and its "PrepTick" actions
// after it.
void SimContextKnob::PerformUnsafeActions(bool postTick, int logicFrame) {
  // The crossed names are needed: here `postTick` means after the step, and the queue keeps those
  // actions under "PrepTick". Matching the names would run the actions on the wrong side of the
  // step.
  if (postTick) {
    actionQueue.ProcessUnsafeActionsForPrepTick(*this, logicFrame);
  } else {
    actionQueue.ProcessUnsafeActionsForPostTick(*this, logicFrame);
  }
}

void SimContextKnob::PauseGame(bool pause) {
  SimBridge::KnobTickerBridge::SimTicker_PauseLogic(simContextId, pause);
  WylGameplay::SimEntityManager::GetInstance()->PauseAllAnimations(*this, pause);
}

bool SimContextKnob::IsGamePaused() const {
  return SimBridge::KnobTickerBridge::SimTicker_IsLogicPaused(simContextId) == 1;
}

static float EnergyMult(const CombatStateConfig& config, SimBridge::eCombatPhase phase) {
  switch (phase) {
    case SimBridge::kCP_Combat1: return config.Combat1EnergyMult;
    case SimBridge::kCP_Combat2: return config.Combat2EnergyMult;
    case SimBridge::kCP_Overtime: return config.OvertimeEnergyMult;
    // Phases without a multiplier of their own leave the rate unchanged.
    default: return 1;
  }
}

float SimContextKnob::GetCurrentEnergyRate() const {
  const auto* settings = config::CombatConfigManager::Instance();
  // Without loaded settings the rate is 0. With an initial rate of 0.5 and a multiplier of 2 for
  // the current phase, the result is 1 per second; if the battle's state config is not found, it
  // stays 0.5.
  const float initial = settings && settings->Data ? settings->Data->EnergyInitialRate : 0;
  const auto& configs = WorldRulesFacade::Instance().worldRules->CombatStateConfig;
  const CombatStateConfig* config = configs.Find(combatInitData->CombatStateConfigId);
  return config ? initial * EnergyMult(*config, userData.combatState.phase) : initial;
}

void SimContextKnob::NoticeSyncTickReceived(int logicFrame, std::int64_t sentMillis, std::int64_t receivedMillis,
                                            const engine::Json& payload) {
  // The knob's own state does not change here; what a sync tick leads to is up to the subscribers.
  engine::NotifyAll("SimContextKnob.OnReceivedSyncTick", OnReceivedSyncTick, logicFrame, sentMillis, receivedMillis,
                    payload);
}

}  // namespace WylCombatSim
