#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace WylStateMachine {

class State;

// Runs labeled states, one at a time. On entry and on every tick, a state returns whether it continues, is done, or
// ends the machine. When it is done, the machine goes to the state's success or failure label within the same call, so
// states that are done on entry must not form a cycle. Wrong labels throw std::runtime_error. Single-threaded.
class StateMachine {
 public:
  enum class Result {
    Success,       // from a state: go to its success label; from the machine: it ended well
    Failure,       // from a state: go to its failure label; from the machine: it ended badly
    Continue,      // stay
    Exit_Success,  // end the machine
    Exit_Failure,
    Set,  // from a state: enter it again; internally: go to a given label
  };

  virtual ~StateMachine() = default;

  // The first state added is the initial one. If a state can end with Success or Failure, it needs the label for that
  // result.
  void AddState(std::string label, std::shared_ptr<State> state, std::string success = {}, std::string failure = {});

  virtual Result Initialize() { return SetState(m_initialState); }
  Result SetState(const std::string& label) { return InternalUpdate(label, Result::Set, 0); }
  Result Update(float dt) { return InternalUpdate({}, Result::Continue, dt); }
  void Idle();     // leaves the current state without entering another
  void Dispose();  // drops all states, without leaving the current one first

  const std::string& GetCurrentState() const { return m_currentLabel; }  // empty if there is none
  std::string GetStateString() const;  // the current label, "/", and the state's description of itself

 private:
  struct StateInfo {
    std::string label;
    std::shared_ptr<State> m_state;
    std::string m_success;
    std::string m_failure;
  };

  Result InternalUpdate(std::string label, Result result, float dt);
  std::string GetNextLabel(Result result, const StateInfo& info) const;
  const StateInfo* Find(std::string_view label) const;

  std::vector<StateInfo> m_states;  // in the order in which they were added
  std::string m_initialState;
  std::string m_currentLabel;
};

class State {
 public:
  using Result = StateMachine::Result;

  virtual ~State() = default;
  virtual void OnForcedExit() { OnExit(); }                // called on every change of state
  virtual std::string GetNextLabel(Result) { return {}; }  // overrides the registered label, unless empty
  virtual std::string GetStateString() const { return {}; }
  virtual Result OnEnter() { return Result::Continue; }
  virtual Result Update(float /*dt*/) { return Result::Continue; }
  virtual void OnExit() {}
  virtual void Dispose() {}

  StateMachine* stateMachine = nullptr;  // the machine that the state was added to
};

class EmptyState : public State {
 public:
  Result OnEnter() override { return Result::Success; }
};
class ExitSuccessState : public State {
 public:
  Result OnEnter() override { return Result::Exit_Success; }
};
class ExitFailureState : public State {
 public:
  Result OnEnter() override { return Result::Exit_Failure; }
};

// A state that runs a child machine, and is done when that machine ends.
class SuperState : public State {
 public:
  void SetChildStateMachine(std::shared_ptr<StateMachine> machine) { m_childMachine = std::move(machine); }

  std::string GetStateString() const override { return m_childMachine ? m_childMachine->GetStateString() : ""; }
  Result OnEnter() override;
  Result Update(float dt) override;
  void OnExit() override;
  void Dispose() override;

 private:
  std::shared_ptr<StateMachine> m_childMachine;
};

}  // namespace WylStateMachine
