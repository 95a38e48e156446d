#pragma once

#include <cstddef>
#include <vector>

#include "client/combat/scene/entity/EntityListeners.h"
#include "client/core/simulation/FrameRecord.h"
#include "client/rules/SpecialPowerConfigManager.h"
#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

class Entity;
struct EntityConfig;

// ---- Reactions to the death of the entity that the component's object belongs to

class DeathListener : public engine::Component {
 protected:
  void OnStart() override;
  void OnDestroy() override;
  Entity* DyingEntity() const { return m_entity.Get(); }

 private:
  virtual void OnDeath() = 0;
  void onUnitDeath(const WylCombatSim::EntityId& id);

  engine::Ref<Entity> m_entity;
  WylCombatSim::EntityId m_id;
};

class CameraShakeOnDeath : public DeathListener {
  void OnDeath() override;
};

// Shows the stars and rewards for a fallen building on the HUD.
class CombatDooberOnDeath : public DeathListener {
 public:
  bool AwardStars = false;  // whether the building's fall counts for the score

 private:
  void OnDeath() override;
};

// Tells the player that their commander has lost health.
class SuppliesDeathComponent : public DeathListener {
 public:
  // Whether the commander loses health when this entity dies. Currently no entity's death does that.
  static bool ShouldCreate(const EntityConfig& /*entityConfig*/, int /*entityFlags*/, int /*playerIndex*/) {
    return false;
  }

 private:
  void OnDeath() override;
};

// Detaches a part of the dying entity, which then sinks into the ground.
class UnparentAndDestroy : public DeathListener {
  void OnDeath() override;
};

namespace fx {

// ---- Falling, sinking and rising

// Makes the model of a flying unit fall to the ground.
class FallToGround : public engine::Component {
 public:
  void init(const Entity& entity);

 private:
  void OnUpdate() override;

  float m_gravity = 0;   // increase of m_fallRate per second
  float m_fallRate = 0;  // distance per simulation frame
};

class SinkThroughGround : public engine::Component {
 public:
  void init(const EntityConfig& config);  // if not called, the object sinks immediately and does not tilt

 protected:
  void OnStart() override;

 private:
  void OnUpdate() override;

  engine::Vector3 m_rotateAxis{0};
  float m_rotateAngle = 0;  // degrees per simulation frame
  float m_delay = 0;
  bool m_rotate = false;
};

class RiseOutOfGround : public engine::Component {
 public:
  static constexpr float DEPTH = 7;

 protected:
  void OnStart() override;

 private:
  void OnUpdate() override;

  engine::Ref<engine::SceneObject> m_visualRoot;
};

// ---- Created objects, and missiles that stick

// Creates a copy of a template after a delay, and sends it "Init" and "Die".
class CreateObject : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Prefab;
  float Delay = 0, Lifetime = 0;  // seconds

  static void describe(auto& type) {
    Fields<&CreateObject::Prefab, &CreateObject::Delay, &CreateObject::Lifetime>(type);
  }

 protected:
  void OnStart() override;
};

// Scales a marker to the radius of the damage that an entity causes when it dies.
class SetToWeaponRange : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Target;

  void Init(engine::SceneObject* parent);

  static void describe(auto& type) {
    Fields<&SetToWeaponRange::Target>(type);
    type.method("Init", &SetToWeaponRange::Init);
  }
};

// Makes missiles stick in the entity that they hit.
class ArrowTarget : public ConfigurableEntityComponent {
 public:
  static constexpr const char* HIT_BY_TARGET = "OnHitByMissile";
  static constexpr std::size_t MAX_ARROWS = 5;

  static bool Valid(const Entity& entity);              // whether the entity is a missile that sticks in its target
  static void HandleEntityDeath(const Entity& entity);  // call before the entity's view is destroyed
  void OnHitByMissile(engine::SceneObject* missile);

  static void describe(auto& type) { type.method(HIT_BY_TARGET, &ArrowTarget::OnHitByMissile); }

 protected:
  void OnDestroy() override;

 private:
  std::vector<engine::Ref<engine::SceneObject>> m_arrows;  // the oldest first
};

}  // namespace fx

namespace WylCombatSim {

// Flies across the whole battlefield, over the position where a power was used. It starts on the side of the player who
// used the power.
class FlyThroughComponent : public engine::Component {
 public:
  void InitFlyThrough(const FlyThroughData& data);

  static void describe(auto& type) { type.method("InitFlyThrough", &FlyThroughComponent::InitFlyThrough); }

 private:
  void OnUpdate() override;

  engine::Vector3 m_start{0}, m_end{0};
  float m_timeout = 0;
};

}  // namespace WylCombatSim
