/*
 * Starts an animation at a random point, optionally at a random speed, so that similar objects do
 * not move in step, and turns a movement speed into the animator's Move parameters.
 */
#include "client/fx/CharacterMotion.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(OffsetAnimation, engine::Component);

void OffsetAnimation::OnStart() {
  auto* animator = Owner().Get<engine::Animator>();
  if (!animator) return engine::log::Warning("Missing Animator component in {}", ObjectName());
  // A randomSpeedValue of 0.2 gives speeds from 0.8 to 1.2.
  if (randomSpeedMode) animator->speed = 1 + engine::random::Range(-randomSpeedValue, randomSpeedValue);
  animator->Play(stateName, engine::random::Value());
}

MoveAnimationController::MoveAnimationController(engine::Animator* animator, bool hasRun) : m_animator(animator) {
  if (animator && !hasRun) animator->SetFloat("MoveBlend", 0);
}

void MoveAnimationController::SetSpeed(float speed) {
  constexpr float kMinWalkingSpeed = 0.01f;
  // Tiny speeds such as 0.005 count as standing, which clears Move.
  if (speed < kMinWalkingSpeed) speed = 0;
  if (!m_animator || speed == m_lastSpeed) return;
  m_animator->SetBool("Move", speed > 0);
  m_animator->SetFloat("MoveBlend", CalcMoveBlend(speed));
  m_lastSpeed = speed;
}
