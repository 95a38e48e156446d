/*
 * Holds components that move or show parts of an entity's model: attachment points, recoil,
 * landing, detached effects, preview objects, weapon pitch and an aiming line. They share no state
 * with each other. Some wait for a call from outside, such as Activate, SetOwner or
 * AimComponentUpdateState, and then work frame by frame in their update methods. The detached
 * effect and the aiming line also need the SimEntityManager, which supplies the root object and
 * the loaded assets.
 */
#include "client/combat/scene/entity/Mounts.h"

#include <cmath>
#include <numbers>

#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/entity/SimEntityManager.h"
#include "client/rules/data/EntityRows.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

using engine::Quaternion;
using engine::SceneObject;
using engine::Vector3;
using engine::time::FrameTime;
using WylGameplay::SimEntityManager;

REGISTER_CLASS(OffsetExporter, engine::Component);
REGISTER_CLASS(RecoilComponent, engine::Component);
REGISTER_CLASS(LerpVisualRoot, engine::Component);
REGISTER_CLASS(FreeAnimateComponent, engine::Component);
REGISTER_CLASS(EntityDeployHandler, engine::Component);

void OffsetExporter::storeOriginalParent() { m_originalParent = Owner().Parent(); }

// Clears the reference after use, so a second call changes nothing until storeOriginalParent has
// run again.
void OffsetExporter::restoreParent() {
  if (m_originalParent) Owner().SetParent(m_originalParent.Get());
  m_originalParent = nullptr;
}

// ---- Recoil

void RecoilComponent::OnStart() { m_originalPos = Owner().LocalPosition(); }

// Without forceRestart, a shot during a running kick is ignored and the kick plays to its end.
void RecoilComponent::Activate(bool forceRestart) {
  if (m_activated && !forceRestart) return;
  m_activated = true;
  m_elapsedTime = 0;
}

void RecoilComponent::OnUpdate() {
  if (!m_activated) return;
  m_elapsedTime += FrameTime();
  // Decided before the division below, so a duration of 0 ends the kick instead of dividing by
  // zero. In the last frame progress becomes 0, which puts the object back exactly at its original
  // position.
  m_activated = m_elapsedTime < m_duration;
  const float progress = m_activated ? m_elapsedTime / m_duration : 0;
  // The absolute sine gives m_reps separate kicks in the same direction. With 2 reps in 0.5
  // seconds, the full vector is reached at 0.125 and 0.375 seconds, and the object is at rest at
  // 0.25.
  const float kick = std::abs(std::sin(progress * static_cast<float>(m_reps) * std::numbers::pi_v<float>));
  Owner().SetLocalPosition(m_originalPos + m_recoilVector * kick);
}

// ---- Landing from a missile

void LerpVisualRoot::SetFinalLocalPos(const Vector3& position) {
  m_startPos = Owner().LocalPosition();
  m_finalPos = position;
}

void LerpVisualRoot::SetDuration(float duration) {
  m_startPos = Owner().LocalPosition();
  m_duration = duration;
}

void LerpVisualRoot::OnStart() { m_startPos = Owner().LocalPosition(); }

void LerpVisualRoot::OnUpdate() {
  m_timeElapsed += FrameTime();
  const bool hasArrived = m_timeElapsed >= m_duration;
  // Each frame adds its share of the whole way: with a duration of 1 second, a frame of 0.1
  // seconds moves a tenth of it. The arrival frame sets the final position directly, so rounding
  // in the steps does not remain.
  const Vector3 step = hasArrived ? Vector3(0) : (m_finalPos - m_startPos) * (FrameTime() / m_duration);
  Owner().SetLocalPosition(hasArrived ? m_finalPos : Owner().LocalPosition() + step);
  if (hasArrived) SetEnabled(false);
}

// ---- Free animations and preview objects

void FreeAnimateComponent::OnEnable() {
  SetEnabled(false);
  if (m_prefab) {
    // Climbs to the ancestor just below the topmost object. For an entity in a battle this is the
    // entity's own object, because its parent, FreeEntityRoot, has none.
    SceneObject* top = &Owner();
    while (top->Parent() && top->Parent()->Parent()) top = top->Parent();
    auto* entities = SimEntityManager::GetInstance();
    SceneObject* root = entities ? entities->FreeEntityRoot() : nullptr;
    if (root) {
      // The effect hangs below the root and not below the entity, so destroying the entity leaves
      // it running. Without a clip it stays until the root is destroyed.
      SceneObject* effect = m_prefab->Instantiate(top->Position(), top->Rotation(), root);
      if (m_animClip) engine::Destroy(effect, m_animClip->Length());
    } else {
      engine::log::Error("FreeAnimateComponent: FreeEntityRoot was not found");
    }
  }
  Owner().SetActive(false);
}

void EntityDeployHandler::Show(bool isShown) {
  for (const auto& object : m_previewObjects) {
    if (object) object->SetActive(isShown);
  }
}

namespace WylCombatSim {

REGISTER_CLASS(VerticalRotationComponent, engine::Component);
REGISTER_CLASS(AimComponent, engine::Component);

// ---- Turrets

void VerticalRotationComponent::SetOwner(Entity& owner) {
  // Until this is called, OnLateUpdate does nothing. The rotation at this moment is the one whose
  // pitch the weapon returns to when there is no target.
  m_owner = &owner;
  m_initialRotation = m_currentRotation = Owner().Rotation();
}

// Returns the shortest turn from one angle to another, in degrees.
static float TurnBetween(float from, float to) { return std::remainder(to - from, 360.0f); }

void VerticalRotationComponent::OnLateUpdate() {
  if (!m_owner) return;
  Quaternion targetRotation = m_initialRotation;
  if (const Entity* target = m_owner->Target()) {
    const Vector3 eye = Owner().Position();
    targetRotation = engine::LookRotation(target->GetTargetPosition(eye) - (eye + Vector3(0, Offset, 0)));
    targetRotation = targetRotation * engine::AngleAxis(RotateAddition, {1, 0, 0});
  }
  const Vector3 angles = engine::ToEuler(m_currentRotation);
  // Closes a tenth of the remaining angle in each call, the short way round: from 350 to 10
  // degrees the turn is 20, so the pitch becomes 352.
  const float pitch = angles.x + 0.1f * TurnBetween(angles.x, engine::ToEuler(targetRotation).x);
  // The yaw comes from the parent, so the weapon follows its mount sideways and aims by pitch
  // alone.
  const float yaw = Owner().Parent() ? engine::ToEuler(Owner().Parent()->Rotation()).y : 0;
  m_currentRotation = engine::FromEuler({pitch, yaw, angles.z});
  Owner().SetRotation(m_currentRotation);
}

// ---- Aiming

void AimComponent::OnDestroy() { engine::Destroy(m_visuals); }

void AimComponent::AimComponentUpdateState(bool isAiming) {
  if (!isAiming) return engine::Destroy(std::exchange(m_visuals, nullptr));
  // Repeated calls with true keep the existing line.
  if (m_visuals) return;
  auto* entities = SimEntityManager::GetInstance();
  SceneObject* line = entities ? entities->Assets().get("ent_neu_aimObject_01_pre") : nullptr;
  if (!line) return;
  m_visuals = line->Instantiate(&Owner());
  m_visuals->SetLocalPosition(Vector3(0));
  m_visuals->SetLocalRotation(engine::kNoRotation);
  // Keeps the line tiny until OnUpdate gives it its real length.
  m_visuals->SetLocalScale(Vector3(0.001f));
}

// Returns how high above the ground entities of this kind fly.
static float FlightHeight(const Entity& entity) { return entity.Movement() ? entity.Movement()->logicalHeight : 0; }

void AimComponent::OnUpdate() {
  if (!m_visuals) return;
  const Entity* owner = ::engine::Component::Owner().Get<Entity>();
  const Entity* target = owner ? owner->Target() : nullptr;
  if (!target || target->Dead()) return AimComponentUpdateState(false);
  const Vector3 toTarget = target->Owner().Position() + Vector3(0, 1.7f, 0) - (Owner().Position() + Vector3(0, 1, 0));
  const float length = glm::length(toTarget);
  const float height = Owner().Position().y;
  const float targetHeight = FlightHeight(*target);
  float pitch = 0;
  // The line tilts only if one side is on the ground and the other is in the air. A height of 4 at
  // a distance of 4 gives 45 degrees; the opposite case gives a negative angle.
  if (height > 0.5f && targetHeight == 0) pitch = glm::degrees(std::atan2(height, length));
  if (height <= 0.5f && targetHeight != 0) pitch = -glm::degrees(std::atan2(targetHeight, length));
  // Cancels the unit's own scale: at scale 2 and a distance of 6, the local length is 3. The lower
  // limit prevents a division by zero.
  const float inverseScale = 1 / std::max(Owner().LocalScale().z, 0.001f);
  m_visuals->SetLocalPosition({0, 1.7f, 0});
  m_visuals->SetLocalRotation(engine::AngleAxis(pitch, {1, 0, 0}));
  m_visuals->SetLocalScale({inverseScale, inverseScale, inverseScale * length});
}

}  // namespace WylCombatSim
