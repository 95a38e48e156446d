/*
 * Keeps two independent lists of actions, each with its own lock, and runs those whose frame has
 * come. KnobTicker processes the post-tick list before the library's step and the prep-tick list
 * after it, on the thread that computes the frame. Purging drops the actions up to a frame from
 * both lists without running them.
 */
#include "client/combat/sim/KnobFutureActionQueue.h"

#include <algorithm>

namespace WylCombatSim {

void KnobFutureActionQueue::QueueActionForPrepTick(int frame, std::shared_ptr<IFutureAction> action) {
  listFutureActions_PrepTick.Queue(frame, std::move(action));
}
void KnobFutureActionQueue::QueueActionForPostTick(int frame, std::shared_ptr<IFutureAction> action) {
  listFutureActions_PostTick.Queue(frame, std::move(action));
}
void KnobFutureActionQueue::ProcessUnsafeActionsForPrepTick(SimContextKnob& knob, int logicFrame) {
  listFutureActions_PrepTick.Process(knob, logicFrame);
}
void KnobFutureActionQueue::ProcessUnsafeActionsForPostTick(SimContextKnob& knob, int logicFrame) {
  listFutureActions_PostTick.Process(knob, logicFrame);
}
void KnobFutureActionQueue::PurgeFutureActionsUpToFrameNumber(int frame) {
  listFutureActions_PrepTick.Purge(frame);
  listFutureActions_PostTick.Purge(frame);
}

void KnobFutureActionQueue::Slot::Queue(int frame, std::shared_ptr<IFutureAction> action) {
  const std::lock_guard lock(mutex);
  entries.push_back({frame, std::move(action)});
}

// An action may queue others, which wait for the next frame.
void KnobFutureActionQueue::Slot::Process(SimContextKnob& knob, int logicFrame) {
  std::vector<ExecEntry> due;
  {
    const std::lock_guard lock(mutex);
    if (entries.empty()) return;
    const auto isLater = [logicFrame](const ExecEntry& entry) { return entry.fidDesiredFrame > logicFrame; };
    // Splits the list into later and due actions and keeps the queued order within both. At frame
    // 10, entries for frames 12, 10 and 9 leave 12 waiting, while 10 and then 9 run, so overdue
    // actions are not skipped.
    const auto firstDue = std::stable_partition(entries.begin(), entries.end(), isLater);
    due.assign(std::make_move_iterator(firstDue), std::make_move_iterator(entries.end()));
    entries.erase(firstDue, entries.end());
  }
  // Runs without the lock, since an action that queues another into this slot would otherwise lock
  // the same mutex twice.
  for (const ExecEntry& entry : due) entry.action->FAction_DoAction(knob, logicFrame);
}

void KnobFutureActionQueue::Slot::Purge(int frame) {
  const std::lock_guard lock(mutex);
  std::erase_if(entries, [frame](const ExecEntry& entry) { return entry.fidDesiredFrame <= frame; });
}

}  // namespace WylCombatSim
