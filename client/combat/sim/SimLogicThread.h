#pragma once

#include <atomic>
#include <condition_variable>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "client/combat/sim/ICombatSimMember.h"
#include "client/kernel/CritProtect.h"
#include "client/kernel/DrudgeManager.h"

namespace WylCombatSim {

// Work for the simulation's thread, which holds the think lock while the work runs.
class ILogicExecutor {
 public:
  virtual ~ILogicExecutor() = default;
  virtual Wyl::CCDT::SimContextId LogicExec_PertainsToSimContextId() const = 0;
  virtual void LogicExec_Runner() = 0;         // runs one step
  virtual void LogicExec_NoticeDiscarded() {}  // called when no more steps will follow
};

// The thread on which a battle is simulated. Other threads must hold the think lock to use the simulation, except for
// functions of the library that are documented as callable at any time.
class SimLogicThread : public CombatSimMember<SimLogicThread>, public WylCommon::IDrudge {
 public:
  ~SimLogicThread() override;

  void ComSimMember_Prepare(MemberManager& mgrMembers) override;
  void ComSimMember_Finish(MemberManager& mgrMembers) override;
  void Drudge_CommenceThreading() override { StartThread(); }
  void Drudge_ConcludeThreading() override { StopThread(); }

  void StartThread();
  void StopThread();

  // The think lock. A waiting thread gets it before the next step.
  void AcquireLock();
  void ReleaseLock();
  void lock() { AcquireLock(); }
  void unlock() { ReleaseLock(); }

  void KnobStateChanged();  // wakes the thread to look for work; callable from any thread, with or without the lock

  // Sets the battle to simulate. Does nothing while there already is one.
  void AttachKnobExecutor(std::shared_ptr<SimContextKnob> knob, std::shared_ptr<ILogicExecutor> executor);
  void FlagForCessation();  // drops the battle and all pending work

  // Runs `executor` once, before the next step of a battle, or discards it if the battle ends first. Any thread may
  // call this.
  void InjectTransientExecutor(std::shared_ptr<ILogicExecutor> executor);

 private:
  void LogicRunner();
  void SleepUntilWork(bool hasTimeout);
  void RunPass();
  std::vector<std::shared_ptr<ILogicExecutor>> SiphonIncoming();

  WylCommon::CritProtect protectThinking{"ProtectThinking"};
  std::atomic<int> numWaiting_ = 0;  // other threads waiting for the think lock
  std::thread threadThinker;
  std::atomic<bool> keepRunning = false;

  // Protected by the think lock.
  std::shared_ptr<SimContextKnob> knobCurrent;
  std::shared_ptr<ILogicExecutor> knobExecutor;

  std::mutex workMutex_;  // protects the members below
  std::condition_variable workAvailable_;
  bool mayHaveWork_ = false;
  std::vector<std::shared_ptr<ILogicExecutor>> listIncomingTransient;
};

}  // namespace WylCombatSim
