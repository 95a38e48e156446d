#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "client/kernel/WylLogger.h"
#include "client/modes/GameMode.h"
#include "engine/core/Operation.h"

namespace WylGameplay {

class VisualTransitionCog;

// The transition from any mode to one particular mode: calls the hooks of both modes, covers the screen in between, and
// frees what the old mode used. If a hook throws, the transition fails.
class TransitionModes : public WylStateMachine::State {
 public:
  enum class State {
    None,
    ToModePrepare,
    FromModeTransitionOut,
    VisualTransitionOut,
    FromModeCleanup,
    UnloadAssets,
    ToModeTransitionIn,
    VisualTransitionIn,
    Done,
  };
  using Types = std::map<std::string, TransitionType, std::less<>>;  // by the name of the old mode

  TransitionModes(VisualTransitionCog& cover, ITransitionable& to, TransitionType defaultTransition,
                  Types fromModeTransitions = {});
  ~TransitionModes() override { TransitionModes::OnExit(); }  // the game may end during a transition

  // Call this before the state machine enters this state.
  void InitTransition(engine::Value data, ITransitionable& from, std::string fromName, std::string toName,
                      std::optional<TransitionType> transitionOverride = {});

  Result OnEnter() override;
  Result Update(float dt) override;
  void OnExit() override;

 private:
  bool IsStageOver() const;
  void StartNextStage();
  void Run(State stage, engine::Routine routine);
  Result FailIfThrown(const std::function<Result()>& step);

  VisualTransitionCog& m_visualTransitionCog;
  ITransitionable* m_transitionFrom = nullptr;
  ITransitionable& m_transitionTo;
  TransitionStatePtr m_transitionState;  // null outside a transition
  std::shared_ptr<engine::Operation> m_unloadOperation;
  const TransitionType m_defaultTransition;
  const Types m_transitionTypes;
  State m_state = State::None;
  WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<TransitionModes>();
};

}  // namespace WylGameplay
