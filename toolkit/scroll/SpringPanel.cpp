/*
 * Covers a constant share of the remaining distance per unit of time, so the path doesn't depend
 * on the frame rate. Begin reuses the object's spring, and OnUpdate disables it before notifying,
 * so a spring that a listener restarts stays enabled.
 */
#include "toolkit/scroll/SpringPanel.h"

#include <cmath>

#include "engine/core/NotifyAll.h"
#include "engine/core/Time.h"
#include "toolkit/scroll/ScrollView.h"

namespace toolkit {

REGISTER_CLASS(SpringPanel, Component);

constexpr float kArrivalDistance = 0.5f;

SpringPanel* SpringPanel::Begin(SceneObject& panel, const Vector3& target, float strength) {
  auto* spring = &panel.GetOrAdd<SpringPanel>();
  spring->target = target;
  spring->strength = strength;
  spring->onFinished = {};
  spring->SetEnabled(true);
  if (auto* view = panel.Get<ScrollView>()) view->YieldToSpring();
  return spring;
}

void SpringPanel::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(target, strength, onFinished);
}

void SpringPanel::OnUpdate() {
  auto* panel = Owner().Get<Panel>();
  if (!panel) return;
  const Vector3 offset = target - Owner().LocalPosition();
  // At strength 8 and 1/60 s, decay is about 0.875, so this frame covers an eighth of the offset.
  const float decay = std::exp(-strength * engine::time::UnscaledFrameTime());
  const bool hasArrived = glm::length(offset) * decay < kArrivalDistance;
  panel->Scroll(hasArrived ? offset : offset * (1 - decay));
  if (!hasArrived) return;
  SetEnabled(false);
  engine::NotifyAll([this] { return "SpringPanel.onFinished of " + ObjectName(); }, onFinished);
}

}  // namespace toolkit
