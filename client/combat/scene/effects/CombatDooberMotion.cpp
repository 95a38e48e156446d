/*
 * Flies an object between two points in a given time, along a path bent by curves. Initialize()
 * sets the end points and the countdown. Each update turns the time left into a fraction of the
 * path and adds the swerve for that fraction.
 */
#include "client/combat/scene/effects/CombatDooberMotion.h"

#include <algorithm>

#include "client/fx/CurveManager.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(CombatDooberMotion, engine::Component);
REGISTER_CLASS(CombatDooberMotionConfig, engine::Asset);

void CombatDooberMotion::Initialize(const engine::Vector3& sp, const engine::Vector3& ep, float duration,
                                    float newDir) {
  startPos = sp;
  endPos = ep;
  m_duration = m_durationMax = duration;
  dir = newDir;
}

void CombatDooberMotion::OnUpdate() {
  // Also keeps the divisor below from being 0.
  if (m_duration <= 0) return;
  m_duration = std::max(0.f, m_duration - engine::time::FrameTime());
  const CombatDooberMotionConfig& config = *CurveManager::Instance().CombatDooberMotion;
  // With 0.5 of 2 seconds left, the speed curve is read at 0.75.
  const float progress = config.CombatDooberSpeedCurve.At(1 - m_duration / m_durationMax);
  const engine::Vector3 swerve(config.CombatDooberXModifier.At(progress) * config.xAmplitude * dir,
                               config.CombatDooberYModifier.At(progress) * config.yAmplitude,
                               config.CombatDooberZModifier.At(progress) * config.zAmplitude);
  Owner().SetPosition(engine::Lerp(startPos, endPos, progress) + swerve);
}
