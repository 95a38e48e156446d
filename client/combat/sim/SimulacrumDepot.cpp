/*
 * Creates and removes the one current battle, advances its clock and tells listeners about its
 * stages. Creation and removal hold the think lock throughout, so no step runs while the battle is
 * half set up or half gone. The simulation's thread gets its own reference to the battle, which
 * removal withdraws first.
 */
#include "client/combat/sim/SimulacrumDepot.h"

#include "client/combat/sim/SimChassisBridge.h"
#include "client/combat/sim/SimLogicThread.h"
#include "client/combat/sim/SimulacrumLogic.h"
#include "client/kernel/CogManager.h"
#include "client/session/TimeUtils.h"

namespace WylCombatSim {

void SimulacrumDepot::Cog_Prepare(WylCommon::CogManager& mgrCogs) {
  mgrMembers = &mgrCogs.CogMgr_GetCog<SimulacrumLogic>()->GetMemberManager();
  mgrThinker = &mgrMembers->GetMember<SimLogicThread>();
}

// Reports an exception in one step of creating or removing a battle, so that the next steps still run.
static void GuardedBattleStep(const auto& step) {
  try {
    step();
  } catch (...) {
    // Failures while creating a battle are logged under this label too.
    WylCommon::WylLogger::GetLogger<SimulacrumDepot>().ReportException(std::current_exception(), /*suppressed=*/true,
                                                                       "SimContext Destroy Exception");
  }
}

std::shared_ptr<SimContextKnob> SimulacrumDepot::CreateSimContext(
    IKnobPhaser* phaseHandler, std::shared_ptr<const CombatInstanceData> combatInstanceData,
    SimBridge::enSimContextTypes contextType, std::shared_ptr<WylCommon::IProfiler> profiler) {
  if (knobCurrent) return nullptr;
  // AttachKnobExecutor and FlagForCessation take the think lock again on this thread, so the lock
  // has to be reentrant.
  const std::lock_guard lock(*mgrThinker);
  GuardedBattleStep([&] {
    if (profiler) profiler->BeginSample("Bridge:LibChassisSimContextSpinUp", /*emitConsoleLog=*/false);
    const auto id = SimBridge::SimChassisBridge::LibrarySimContextSpinUp(contextType, nullptr, nullptr);
    if (profiler) profiler->EndSample();
    // If anything before this assignment throws, knobCurrent stays null and the caller gets null.
    knobCurrent = std::make_shared<SimContextKnob>(phaseHandler, framesPool, id, std::move(combatInstanceData),
                                                   contextType, std::move(profiler));
    // Listeners learn of the battle before the thread has an executor that could run its first
    // step.
    ShoutEvent(SIMCTXT_Birth);
    mgrThinker->AttachKnobExecutor(knobCurrent, knobCurrent->Knob_GetExecutor(*mgrMembers));
  });
  return knobCurrent;
}

void SimulacrumDepot::DestroyContext() {
  if (!knobCurrent) return;
  const std::lock_guard lock(*mgrThinker);
  // Comes first, so that the thread has let go of the battle before listeners and the library take
  // it down.
  GuardedBattleStep([&] { mgrThinker->FlagForCessation(); });
  // Sent even if TransitionContextToForeground was never called for this battle.
  ShoutEvent(SIMCTXT_ToForeEnded);
  ShoutEvent(SIMCTXT_Death);
  knobCurrent->DiscardingKnob();
  GuardedBattleStep([&] { SimBridge::SimChassisBridge::LibrarySimContextSpinDown(knobCurrent->GetInternalIdent()); });
  // Must come last: ShoutEvent does nothing without a current battle, and the spin-down needs its
  // id. Others may still hold the object, but its library context is gone.
  knobCurrent = nullptr;
}

void SimulacrumDepot::TransitionContextToForeground(SimContextKnob&) { ShoutEvent(SIMCTXT_ToForeBegun); }

void SimulacrumDepot::MarchKnobsThroughTime(float dt) {
  // The clock also stands still while a roadblock holds back the next frame to compute.
  if (!knobCurrent || !knobCurrent->roadblockInfo.LogicMayProceed(knobCurrent->frameInfoNextLogic.frameNumber)) return;
  // No frames are computed during a pause. If the clock kept running, the battle would race to catch up afterwards.
  if (TimeUtils::IsPaused() && !knobCurrent->IsNetworkedCombat()) return;
  knobCurrent->epochInfo.MarchGameTime(dt);
}

std::shared_ptr<SimContextKnob> SimulacrumDepot::GetKnobById(Wyl::CCDT::SimContextId id) const {
  return knobCurrent && knobCurrent->GetInternalIdent() == id ? knobCurrent : nullptr;
}

std::shared_ptr<SimContextKnob> SimulacrumDepot::GetKnobById(const Wyl::CCDT::SimContextServerId& id) const {
  return knobCurrent && knobCurrent->GetFriendlyIdent().IsEqual(id) ? knobCurrent : nullptr;
}

void SimulacrumDepot::ShoutEvent(enSimContextEvents event) {
  if (!knobCurrent) return;
  // Guards each listener separately, so that one that throws does not keep the others from hearing
  // the event.
  noticeKnobEvent.ForEach([&](const auto& listener) { GuardedBattleStep([&] { listener(*knobCurrent, event); }); });
}

}  // namespace WylCombatSim
