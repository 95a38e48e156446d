/*
 * Runs a change of mode as a chain of stages, one routine or operation at a time. InitTransition
 * fills the shared state, OnEnter unregisters the old mode and starts the first stage, and Update
 * moves on whenever a stage is over, until the new mode is registered. OnExit drops the state, so
 * InitTransition has to come before each entry. A covered change has two more stages than an
 * uncovered one, in which it waits for the visual transition.
 */
#include "client/modes/TransitionModes.h"

#include "client/assets/Assets.h"
#include "client/assets/TexturePoolManager.h"
#include "client/modes/VisualTransitionCog.h"
#include "client/session/NoxCriticalError.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"

namespace WylGameplay {

TransitionModes::TransitionModes(VisualTransitionCog& cover, ITransitionable& to, TransitionType defaultTransition,
                                 Types fromModeTransitions)
    : m_visualTransitionCog(cover),
      m_transitionTo(to),
      m_defaultTransition(defaultTransition),
      m_transitionTypes(std::move(fromModeTransitions)) {}

void TransitionModes::InitTransition(engine::Value data, ITransitionable& from, std::string fromName,
                                     std::string toName, std::optional<TransitionType> transitionOverride) {
  // The lookup has to come before fromName is moved away below. The override wins over the entry
  // for the old mode, which wins over the default: with default None, entry Fade and override
  // PushIn, the type is PushIn.
  const TransitionType* configuredType = engine::FindByKey(m_transitionTypes, fromName);
  const TransitionType defaultType = configuredType ? *configuredType : m_defaultTransition;
  m_transitionFrom = &from;
  m_transitionState = std::make_shared<TransitionState>();
  m_transitionState->Data = std::move(data);
  m_transitionState->FromModeName = std::move(fromName);
  m_transitionState->ToModeName = std::move(toName);
  m_transitionState->TransitionType = transitionOverride.value_or(defaultType);
}

TransitionModes::Result TransitionModes::OnEnter() {
  return FailIfThrown([this] {
    m_transitionFrom->Unregister(m_transitionState);
    Run(State::ToModePrepare, m_transitionTo.Prepare(m_transitionState));
    return Result::Continue;
  });
}

TransitionModes::Result TransitionModes::Update(float) {
  return FailIfThrown([this] {
    // Stages that are over at once do not cost a frame each: the loop goes on until one has to
    // wait, or until Done, where Register is the last hook called.
    while (IsStageOver()) {
      StartNextStage();
      if (m_state != State::Done) continue;
      m_transitionTo.Register(m_transitionState);
      return Result::Success;
    }
    return Result::Continue;
  });
}

// Also called by the destructor, so there may be no state left to clear.
void TransitionModes::OnExit() {
  if (m_transitionState) m_transitionState->Enumerator = {};  // breaks a cycle: the routine also holds the state
  m_transitionState = nullptr;
  m_unloadOperation = nullptr;
  m_state = State::None;
}

bool TransitionModes::IsStageOver() const {
  switch (m_state) {
    case State::VisualTransitionOut:
    case State::VisualTransitionIn: return !m_visualTransitionCog.IsTransitionPlaying();
    case State::UnloadAssets: return m_unloadOperation->IsDone();
    default: return !m_transitionState->Enumerator.Step();
  }
}

void TransitionModes::StartNextStage() {
  const TransitionType type = m_transitionState->TransitionType;
  const bool isCovered = type != TransitionType::None;
  switch (m_state) {
    case State::ToModePrepare:
      return Run(State::FromModeTransitionOut, m_transitionFrom->OnTransitioningOut(m_transitionState));
    case State::FromModeTransitionOut:
      // Without a cover there is nothing to wait for, so the cleanup of the old mode follows
      // directly.
      if (!isCovered) return Run(State::FromModeCleanup, m_transitionFrom->Cleanup(m_transitionState));
      m_state = State::VisualTransitionOut;
      return m_visualTransitionCog.StartTransition(type);
    case State::VisualTransitionOut: return Run(State::FromModeCleanup, m_transitionFrom->Cleanup(m_transitionState));
    case State::FromModeCleanup:
      m_state = State::UnloadAssets;
      // This comes after Cleanup, so that what the old mode lets go of there can count as unused.
      m_unloadOperation = Hux::Assets::UnloadUnusedAssets();
      if (auto* textures = Hux::TexturePoolManager::Instance()) textures->ForceEvict();
      return;
    case State::UnloadAssets:
      return Run(State::ToModeTransitionIn, m_transitionTo.OnTransitioningIn(m_transitionState));
    case State::ToModeTransitionIn:
      // An uncovered change ends here and does not reach the StopTransition call below.
      m_state = isCovered ? State::VisualTransitionIn : State::Done;
      if (isCovered) m_visualTransitionCog.ContinueTransition();
      return;
    default: m_state = State::Done; return m_visualTransitionCog.StopTransition();
  }
}

void TransitionModes::Run(State stage, engine::Routine routine) {
  m_state = stage;
  m_transitionState->Enumerator = std::move(routine);
}

// Ends the transition if `step` throws. Otherwise the game would be stuck between two modes.
TransitionModes::Result TransitionModes::FailIfThrown(const std::function<Result()>& step) {
  try {
    return step();
  } catch (...) {
    // A hook is called before Run sets m_state, so one that throws before returning its routine is
    // logged under the stage before its own.
    log.ReportException(std::current_exception(), /*suppressed=*/true,
                        engine::Format("Changing from {0} to {1} at {2}", m_transitionState->FromModeName,
                                       m_transitionState->ToModeName, engine::EnumName(m_state)));
  }
  if (m_transitionState->TransitionType != TransitionType::None) m_visualTransitionCog.StopTransition();
  WylApp::NoxCriticalError::ShowError();  // has a button that restarts the game
  return Result::Failure;
}

}  // namespace WylGameplay
