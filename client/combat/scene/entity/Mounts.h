#pragma once

#include <vector>

#include "client/combat/scene/entity/EntityListeners.h"
#include "client/core/simulation/FrameRecord.h"
#include "engine/anim/AnimationClip.h"
#include "engine/core/Math.h"

class Entity;

// An attachment point on an entity's model for one of its children, such as the turret on a gate.
class OffsetExporter : public engine::Component {
 public:
  int m_index = 0;              // index of the child
  bool m_isVisualOnly = false;  // moves the child's model to this object's position; false: only to its height
  std::vector<engine::Ref<engine::SceneObject>> m_VFXBones;  // bones for the child's effects

  void storeOriginalParent();
  void restoreParent();

  static void describe(auto& type) {
    type.field("m_index", &OffsetExporter::m_index).main();
    Fields<&OffsetExporter::m_isVisualOnly, &OffsetExporter::m_VFXBones>(type);
  }

 private:
  engine::Ref<engine::SceneObject> m_originalParent;
};

// Kicks back and forth when a weapon fires.
class RecoilComponent : public engine::Component {
 public:
  engine::Vector3 m_recoilVector{0};
  float m_duration = 0.5f;  // seconds
  int m_reps = 1;

  void Activate(bool forceRestart);

  static void describe(auto& type) {
    Fields<&RecoilComponent::m_recoilVector, &RecoilComponent::m_duration, &RecoilComponent::m_reps>(type);
  }

 protected:
  void OnStart() override;

 private:
  void OnUpdate() override;

  engine::Vector3 m_originalPos{0};
  float m_elapsedTime = 0;
  bool m_activated = false;
};

// Moves a unit's model from the missile that delivers it to its position on the ground. After a change of destination
// or duration, the model continues from its current position, without restarting the time.
class LerpVisualRoot : public engine::Component {
 public:
  void SetFinalLocalPos(const engine::Vector3& position);
  void SetDuration(float duration);  // in seconds

 protected:
  void OnStart() override;

 private:
  void OnUpdate() override;

  engine::Vector3 m_startPos{0}, m_finalPos{0};
  float m_duration = 1, m_timeElapsed = 0;
};

// An animation that starts when its entity gets a flag, and continues after the entity is gone. It is disabled in
// templates.
class FreeAnimateComponent : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> m_prefab;
  engine::Held<engine::AnimationClip> m_animClip;  // its length is the lifetime of the created object
  SimBridge::eEntityFlags m_trigger = SimBridge::kEF_Dead;

  static void describe(auto& type) {
    Fields<&FreeAnimateComponent::m_prefab, &FreeAnimateComponent::m_animClip, &FreeAnimateComponent::m_trigger>(type);
  }

 protected:
  void OnEnable() override;
};

// Shows objects that are only part of an entity's deploy preview.
class EntityDeployHandler : public engine::Component, public IEntityDisplayListener {
 public:
  std::vector<engine::Ref<engine::SceneObject>> m_previewObjects;

  void DisplayDeployPreview() override { Show(true); }

  static void describe(auto& type) { type.field("m_previewObjects", &EntityDeployHandler::m_previewObjects).main(); }

 protected:
  void OnCreate() override { Show(false); }

 private:
  void Show(bool isShown);
};

namespace WylCombatSim {

// Turns a weapon up and down towards the target.
class VerticalRotationComponent : public engine::Component {
 public:
  float Offset = 1;          // height above the weapon from which it aims
  float RotateAddition = 0;  // degrees added to the pitch

  void SetOwner(Entity& owner);

  static void describe(auto& type) {
    Fields<&VerticalRotationComponent::Offset, &VerticalRotationComponent::RotateAddition>(type);
  }

 private:
  void OnLateUpdate() override;

  engine::Ref<Entity> m_owner;
  engine::Quaternion m_initialRotation{1, 0, 0, 0}, m_currentRotation{1, 0, 0, 0};
};

// A line from a unit to the target that it aims at.
class AimComponent : public engine::Component {
 public:
  void AimComponentUpdateState(bool isAiming);

  static void describe(auto& type) { type.method("AimComponentUpdateState", &AimComponent::AimComponentUpdateState); }

 protected:
  void OnDestroy() override;

 private:
  void OnUpdate() override;

  engine::Ref<engine::SceneObject> m_visuals;
};

}  // namespace WylCombatSim
