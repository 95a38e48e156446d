/*
 * Finds a component's transitions by position, name or id, starts them, and advances the running
 * ones in each update. Lookups go through All(), which first completes the list, so IN and OUT
 * exist even if the template gave none. OnUpdate keeps isPlaying_ true for as long as one of them
 * has more to do.
 */
#include "client/ui/window/transitions/UITransition.h"

#include "client/core/runtime/Debug.h"
#include "client/ui/window/transitions/Transition.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Time.h"

namespace Hux {

REGISTER_CLASS(UITransition, engine::Component);

UITransition::UITransition() = default;
UITransition::~UITransition() = default;

// Fills in names and owners first, because transitions from templates and copies come without them.
std::vector<UITransition::Transition>& UITransition::All() {
  constexpr std::string_view kStandard[] = {"IN", "OUT"};
  // The list only grows here: a single entry stays IN and a default OUT is added, so In() and
  // Out() can index without a check.
  if (Transitions.size() < std::size(kStandard)) Transitions.resize(std::size(kStandard));
  for (std::size_t i = 0; i < std::size(kStandard); ++i) {
    if (Transitions[i].Name.empty()) Transitions[i].Name = kStandard[i];
  }
  for (Transition& transition : Transitions) transition.owner_ = this;
  return Transitions;
}

UITransition::Transition& UITransition::In() { return All()[0]; }
UITransition::Transition& UITransition::Out() { return All()[1]; }

UITransition::Transition* UITransition::GetTransition(std::string_view name) {
  // Transitions after the second may be unnamed, and an empty name would match one of those.
  return name.empty() ? nullptr : engine::Find(All(), name, &Transition::Name);
}

UITransition::Transition* UITransition::GetTransitionFromID(int id) { return engine::Find(All(), id, &Transition::id); }

// IN doesn't always undo everything that OUT has changed, so OUT is rewound first. Otherwise a screen could stay
// invisible and catch all touches.
void UITransition::TransitionIn(const Action<>& callback) {
  // Without the pause, OnUpdate would go on applying OUT while IN plays.
  Out().Pause();
  if (Out().CurrentTime() > 0) Out().JumpToStart();
  In().Play(callback);
}
void UITransition::TransitionOut(const Action<>& callback) { Out().Play(callback); }

void UITransition::PlayTransitionByName(std::string_view transitionName, const Action<>& callback, bool useTimeScale) {
  if (Transition* transition = GetTransition(transitionName)) return transition->Play(callback, useTimeScale);
  Debug::LogError("Could not play transition with name: '{0}' on UITransition {1}", transitionName, ObjectName());
  engine::NotifyAll("the callback of UITransition.PlayTransitionByName", callback);
}

void UITransition::OnUpdate() {
  if (!isPlaying_) return;
  const float now = engine::time::Real();
  // Cleared before the loop, so that it stays false once no transition asks for another update.
  isPlaying_ = false;
  for (Transition& transition : All()) {
    if (!transition.IsPlaying()) continue;
    // In real time the step is the gap between two updates: from 10.00 to 10.05 it is 0.05.
    const float step = transition.UsesTimeScale() ? engine::time::FrameTime() : now - lastUpdateTime_;
    if (transition.UpdateTracks(step, /*simulateToTime=*/false)) isPlaying_ = true;
  }
  lastUpdateTime_ = now;
}

}  // namespace Hux
