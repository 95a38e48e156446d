/*
 * Implements the PowerController interface with plain stored values and a single effect. OnCreate
 * builds the effect from the template, and the setters change nothing that is already visible.
 */
#pragma once

#include "client/combat/scene/effects/PowerController.h"
#include "engine/scene/SceneObject.h"

// Shows a power by one effect, for as long as the power's entity exists.
class SimplePowerController : public PowerController {
 public:
  // Must be set before OnCreate, which otherwise logs an error and creates nothing.
  engine::Ref<engine::SceneObject> m_VFXPrefab;
  bool m_enableVFXScaling = false;  // scales the effect to the power's radius
  // Half of the effect's scale when scaling is on: radius 3 gives a uniform scale of 6.
  float m_radius = 0;

  Vector3 GetSourcePos() const override { return m_sourcePosition; }
  void SetSourcePos(const Vector3& position) override { m_sourcePosition = position; }
  Vector3 GetDestinationPos() const override { return m_destPosition; }
  void SetDestinationPos(const Vector3& position) override { m_destPosition = position; }
  float GetDuration() const override { return m_duration; }
  void SetDuration(float duration) override { m_duration = duration; }
  float GetEffectDuration() const override { return m_effectDuration; }
  void SetEffectDuration(float duration) override { m_effectDuration = duration; }
  float GetRadius() const override { return m_radius; }
  void SetRadius(float radius) override { m_radius = radius; }

  static void describe(auto& type) {
    Fields<&SimplePowerController::m_VFXPrefab, &SimplePowerController::m_enableVFXScaling,
           &SimplePowerController::m_radius>(type);
  }

 protected:
  void OnCreate() override;

 private:
  // The positions are kept for callers and do not move the effect.
  Vector3 m_sourcePosition{0}, m_destPosition{0};
  // Both durations are stored and returned, but this class runs no timer on them.
  float m_duration = 0, m_effectDuration = 0;
};
