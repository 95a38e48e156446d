/*
 * Does one piece of work for a battle on each call: it advances the setup, computes a frame or
 * advances the teardown, depending on the phase. A frame is taken empty from the battle's context,
 * filled by members, queued actions and the simulation library, and then handed back as ready.
 */
#include "client/combat/sim/KnobTicker.h"

#include "client/combat/sim/KnobTickerBridge.h"
#include "client/combat/sim/MemberManager.h"
#include "client/core/runtime/Time.h"
#include "client/kernel/WylLogger.h"
#include "client/session/TimeUtils.h"

namespace WylCombatSim {

void KnobTicker::LogicExec_Runner() {
  enKnobPhase phase = simKnob.phaseStatus;
  if (phase == PHASE_Running) return ProduceLogicFrame();
  // If the phase has changed in the meantime, such as to end the battle, the new phase stays.
  if (phase == PHASE_Assemble && simKnob.cbKnobPhaser->KNOBPHASER_AssembleUntilReady(simKnob)) {
    simKnob.phaseStatus.compare_exchange_strong(phase, PHASE_AssembleComplete);
  }
  // A failed exchange above has stored the current phase in `phase`, so a battle that was switched
  // to PHASE_Dissolve during its setup starts to dissolve in this same call.
  if (phase == PHASE_Dissolve && simKnob.cbKnobPhaser->KNOBPHASER_DissolveUntilDone(simKnob)) {
    simKnob.phaseStatus.compare_exchange_strong(phase, PHASE_DissolveComplete);
  }
}

bool KnobTicker::CanProduceFrame() const {
  return simKnob.roadblockInfo.LogicMayProceed(simKnob.frameInfoNextLogic.frameNumber) &&
         simKnob.PRODUCING_NeedLogicFrame() && !TimeUtils::IsPaused();
}

void KnobTicker::ProduceLogicFrame() {
  if (!CanProduceFrame()) return;
  const int fastForwardFrame = simKnob.epochInfo.GetFastForwardFrame(true);
  SimLogicFrame& frame = simKnob.PRODUCING_GetEmptyFrameForLogicProcessing(fastForwardFrame);
  try {
    Step(frame);
  } catch (...) {
    WylCommon::WylLogger::GetLogger<KnobTicker>().ReportException(
        std::current_exception(), /*suppressed=*/true,
        engine::Format("Pizza #{0} - Burned in Oven", frame.simBlob.tickInfo.tickFrame));
    // A frame that failed halfway must not be included as ready, so it goes back to its pool
    // before the exception travels on to the caller.
    frame.ReturnToPool();
    throw;
  }
  // Stamped before the frame is handed over, so that whoever takes it finds the time set.
  frame.tymPizzaCooked = Hux::Time::NowCombatMS();
  simKnob.PRODUCING_IncludeReadyFrame(frame);
}

void KnobTicker::Step(SimLogicFrame& frame) {
  const float dt = simKnob.secondsPerLogicFrame;
  mgrMembers.Members_PerformLogicPrepFrame(dt, simKnob, frame);
  const int frameNumber = frame.simBlob.tickInfo.tickFrame;
  simKnob.actionQueue.ProcessUnsafeActionsForPostTick(simKnob, frameNumber);
  SimBridge::KnobTickerBridge::SimTicker_LogicContextProcess(simKnob.GetInternalIdent(), dt, &frame.simBlob,
                                                             &frame.simBlobFable);
  // The counts are limited right after the library's step, before the actions and members below
  // work with the frame.
  frame.simBlob.ClampCountsToArrays();
  simKnob.actionQueue.ProcessUnsafeActionsForPrepTick(simKnob, frameNumber);
  mgrMembers.Members_PerformLogicPostFrame(dt, simKnob, frame);
}

}  // namespace WylCombatSim
