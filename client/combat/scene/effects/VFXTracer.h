#pragma once

#include <string>

#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

class Entity;
struct AttackConfig;
struct EntityFXConfig;

// A projectile on its way from the attacker to the target, with muzzle flash, trail and impact. It only shows what the
// simulation has already decided. The VFXManager pools these objects.
class VFXTracer : public engine::Component {
 public:
  using SceneObject = engine::SceneObject;
  using Vector3 = engine::Vector3;

  static constexpr const char* kTemplate = "VFXTracer";

  // Creates all projectiles of one shot, which leave one after the other. `position` is used only if the entity has no
  // sockets and lacks the bone named in its config.
  static void CreateTracerMult(Entity& entity, const Vector3& position);

  void Reset();  // prepares the object for reuse

 protected:
  void OnDisable() override { Reset(); }

 private:
  void OnLateUpdate() override;
  void Init(Entity& entity, float delay);
  void SetSource(Entity& entity);
  void SetDestination(const Entity& entity);
  void CreateEffects(const Entity& entity);
  void UpdatePosition();
  void CreateHitFX();
  void ActivateReticle(SceneObject& effect) const;
  void ReleaseEffect(engine::Ref<SceneObject>& effect, const std::string& name);

  const EntityFXConfig* m_fxConfig = nullptr;
  const AttackConfig* m_attackConfig = nullptr;
  engine::Ref<Entity> m_target;
  engine::Ref<SceneObject> m_projObject, m_trailObject, m_particlesObject;
  Vector3 m_sourcePos{0}, m_destPos{0};
  engine::Quaternion m_rotation = engine::kNoRotation;
  // Times in seconds.
  float m_delayTime = 0, m_elapsedTime = 0;
  float m_preHitTime = 0;  // time from the launch to the impact
  float m_tailTime = 0;    // time from the impact until trail and particles are gone
  bool m_isLocal = false, m_hitDone = false;
  bool m_directAtPos = false, m_directAtTarget = false;
};
