#include "client/economy/crafting/CraftCostMotionController.h"

#include <algorithm>

#include "engine/core/Time.h"

REGISTER_CLASS(CraftCostMotionController, engine::Component);

// Curves may lead beyond their ends, the picture does not.
static float Between(float from, float to, const engine::Curve& curve, float time) {
  return std::lerp(from, to, std::clamp(curve.At(time), 0.f, 1.f));
}

void CraftCostMotionController::OnCreate() {
  m_widget = Owner().Get<toolkit::Widget>();
  m_widget->SetRendering(false);
  SetEnabled(false);
}

void CraftCostMotionController::StartMotion(const Motion& motion) {
  motion_ = motion;
  m_startTime = engine::time::Game() + motion.delay;
  SetEnabled(true);
  OnUpdate();
}

void CraftCostMotionController::OnUpdate() {
  const float passed = engine::time::Game() - m_startTime;
  const bool isOver = passed > motion_.duration;
  m_widget->SetRendering(passed >= 0 && !isOver);
  if (isOver) return SetEnabled(false);
  if (passed < 0) return;
  const float time = motion_.duration > 0 ? passed / motion_.duration : 1;
  m_widget->SetAlpha(Between(0, 1, motion_.alpha, time));
  engine::Vector3 place = glm::mix(motion_.start, motion_.end, Between(0, 1, motion_.way, time));
  place.y += Between(0, motion_.height, motion_.arc, time);
  Owner().SetLocalPosition(place);
  Owner().SetLocalScale(engine::Vector3(Between(motion_.minScale, motion_.maxScale, motion_.scale, time)));
}
