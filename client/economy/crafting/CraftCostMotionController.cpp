/*
 * Flies a widget along an arc while curves drive its progress, opacity and scale. StartMotion
 * stores the motion and enables the component; OnUpdate then runs on game time and disables it
 * once the duration has passed.
 */
#include "client/economy/crafting/CraftCostMotionController.h"

#include "engine/core/Time.h"

REGISTER_CLASS(CraftCostMotionController, engine::Component);

// Limits the result to the range from `from` to `to`, because curves may overshoot.
static float InterpolateClamped(float from, float to, const engine::Curve& curve, float time) {
  return std::lerp(from, to, engine::Clamp01(curve.At(time)));
}

void CraftCostMotionController::OnCreate() {
  m_widget = Owner().Get<toolkit::Widget>();
  m_widget->SetRendering(false);
  SetEnabled(false);
}

void CraftCostMotionController::StartMotion(const Motion& motion) {
  m_motion = motion;
  m_startTime = engine::time::Game() + motion.delay;
  SetEnabled(true);
  // Updates at once, so that a picture still in flight from an earlier motion is hidden during the
  // new delay.
  OnUpdate();
}

void CraftCostMotionController::OnUpdate() {
  const float elapsed = engine::time::Game() - m_startTime;
  const bool isOver = elapsed > m_motion.duration;
  m_widget->SetRendering(elapsed >= 0 && !isOver);
  if (isOver) return SetEnabled(false);
  if (elapsed < 0) return;
  // A duration of 0 counts as complete, which avoids dividing by zero.
  const float time = m_motion.duration > 0 ? elapsed / m_motion.duration : 1;
  m_widget->SetAlpha(InterpolateClamped(0, 1, m_motion.alpha, time));
  engine::Vector3 position = glm::mix(m_motion.start, m_motion.end, InterpolateClamped(0, 1, m_motion.movement, time));
  // The arc is added to the straight path: with a height of 40, a curve value of 0.5 lifts the
  // picture by 20.
  position.y += InterpolateClamped(0, m_motion.height, m_motion.arc, time);
  Owner().SetLocalPosition(position);
  Owner().SetLocalScale(
      engine::Vector3(InterpolateClamped(m_motion.minScale, m_motion.maxScale, m_motion.scale, time)));
}
