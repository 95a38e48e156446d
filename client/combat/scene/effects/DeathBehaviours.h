#pragma once

#include <vector>

#include "client/combat/scene/entity/EntityListeners.h"
#include "client/core/simulation/FrameRecord.h"
#include "client/rules/SpecialPowerConfigManager.h"
#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

class Entity;
struct EntityConfig;
struct MovementConfig;

// ---- What happens when the entity above them dies

class DeathListener : public engine::Component {
 protected:
  void OnStart() override;
  void OnDestroy() override;
  Entity* Dying() const { return m_entity.Get(); }

 private:
  virtual void OnDeath() = 0;
  void onUnitDeath(const WylCombatSim::EntityId& id);

  engine::Ref<Entity> m_entity;
  WylCombatSim::EntityId m_id;
};

class CameraShakeOnDeath : public DeathListener {
  void OnDeath() override;
};

// What the player sees of it on his HUD.
class CombatDooberOnDeath : public DeathListener {
 public:
  bool AwardStars = false;  // it counts for the score

 private:
  void OnDeath() override;
};

// The player reads that his commander is weakened.
class SuppliesDeathComponent : public DeathListener {
  void OnDeath() override;
};

// A part that falls off.
class UnparentAndDestroy : public DeathListener {
  void OnDeath() override;
};

namespace fx {

// ---- How things come and go

// Takes the model of what flew to the ground.
class FallToGround : public engine::Component {
 public:
  void init(const MovementConfig& movement);

 private:
  void OnUpdate() override;

  float m_gravity = 0;   // by which the step of a frame of the simulation grows each second
  float m_fallRate = 0;  // that step
};

class SinkThroughGround : public engine::Component {
 public:
  void init(const EntityConfig& config);  // without it, it sinks at once and straight

 protected:
  void OnStart() override;

 private:
  void OnUpdate() override;

  engine::Vector3 m_rotateAxis{0};
  float m_rotateAngle = 0;  // degrees for each frame of the simulation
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

// ---- What others make

// Makes a copy of a template after a while, and tells it "Init" and "Die".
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

// Sizes a mark to what an entity destroys as it dies.
class SetToWeaponRange : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Target;

  void Init(engine::SceneObject* parent);

  static void describe(auto& type) {
    Fields<&SetToWeaponRange::Target>(type);
    type.method("Init", &SetToWeaponRange::Init);
  }
};

// Missiles stay stuck in what they have hit.
class ArrowTarget : public ConfigurableEntityComponent {
 public:
  static constexpr const char* HIT_BY_TARGET = "OnHitByMissile";
  static constexpr std::size_t MAX_ARROWS = 5;

  static void HandleEntityDeath(const Entity& entity);  // before its view goes
  void OnHitByMissile(engine::SceneObject* missile);

  static void describe(auto& type) { type.method(HIT_BY_TARGET, &ArrowTarget::OnHitByMissile); }

 protected:
  void OnDestroy() override;

 private:
  std::vector<engine::Ref<engine::SceneObject>> m_arrows;  // the oldest first
};

}  // namespace fx

namespace WylCombatSim {

// Crosses the whole battlefield over the place where a power was used, from the side of who used it.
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
