#pragma once

#include <memory>
#include <mutex>
#include <vector>

namespace WylCombatSim {

struct SimContextKnob;

// Something to do on the simulation's thread when a certain frame is computed.
class IFutureAction {
 public:
  virtual ~IFutureAction() = default;
  virtual void FAction_DoAction(SimContextKnob& knob, int logicFrame) = 0;
};

// Actions that wait for their frame, before or after the simulation's step. Any thread may queue one.
class KnobFutureActionQueue {
 public:
  void QueueActionForPrepTick(int frame, std::shared_ptr<IFutureAction> action);  // after the step, despite its name
  void QueueActionForPostTick(int frame, std::shared_ptr<IFutureAction> action);  // before the step
  void ProcessUnsafeActionsForPrepTick(SimContextKnob& knob, int logicFrame);
  void ProcessUnsafeActionsForPostTick(SimContextKnob& knob, int logicFrame);
  void PurgeFutureActionsUpToFrameNumber(int frame);

 private:
  struct ExecEntry {
    int fidDesiredFrame;
    std::shared_ptr<IFutureAction> action;
  };
  struct Slot {
    void Queue(int frame, std::shared_ptr<IFutureAction> action);
    void Process(SimContextKnob& knob, int logicFrame);
    void Purge(int frame);

    std::mutex mutex;
    std::vector<ExecEntry> entries;
  };

  Slot listFutureActions_PrepTick;
  Slot listFutureActions_PostTick;
};

}  // namespace WylCombatSim
