/*
 * Works out where shots hit an entity and where its passengers fire from, and plays the effects of
 * its death. The two queries read current positions when called and store nothing, while the death
 * effects start from an event that OnStart subscribes to and OnDestroy gives up. That event
 * carries a unit id, so SetOwner must have supplied this unit's id before the death arrives.
 */
#include "client/combat/scene/effects/VFXHandler.h"

#include <cmath>
#include <cstdlib>
#include <limits>

#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/EventManager.h"
#include "client/combat/scene/field/CombatCameraManager.h"
#include "client/combat/scene/looks/CombatColors.h"
#include "client/combat/scene/looks/ReticleController.h"
#include "client/fx/VFXManager.h"
#include "client/rules/data/EntityRows.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

using engine::Quaternion;
using engine::SceneObject;
using engine::Vector3;
using WylGameplay::EventManager;

REGISTER_CLASS(VFXHandler, engine::Component);

void VFXHandler::OnStart() {
  if (auto* events = EventManager::GetInstance()) {
    events->Register(EventManager::COMBAT_UNIT_DEATH, {this, &VFXHandler::onUnitDeath});
  }
}

void VFXHandler::OnDestroy() {
  if (auto* events = EventManager::GetInstance()) {
    // Passes the same object and method as OnStart, so that the event manager does not keep a
    // callback into a destroyed object.
    events->Unregister(EventManager::COMBAT_UNIT_DEATH, {this, &VFXHandler::onUnitDeath});
  }
}

// ---- Where shots hit

// Returns the center of a region. The attachment's own rotation does not turn the offset.
Vector3 VFXHandler::GetRegionPosition(const TargetRegion& region) const {
  const SceneObject& origin = region.Attachment ? *region.Attachment : Owner();
  const SceneObject* parent = origin.Parent();
  return parent ? parent->ToWorld(origin.LocalPosition() + region.Offset) : origin.ToWorld(region.Offset);
}

static float DegreesBetween(const Vector3& a, const Vector3& b) {
  const float lengths = glm::length(a) * glm::length(b);
  // Rounding can push the cosine of nearly parallel vectors slightly above 1, where acos yields
  // NaN, hence the clamp. A zero-length vector has no direction and counts as 0 degrees.
  return lengths > 0 ? glm::degrees(std::acos(glm::clamp(glm::dot(a, b) / lengths, -1.0f, 1.0f))) : 0;
}

// Starts with the entity's position and moves the hit point to a sphere's surface if that is
// nearer to the source and no further off the line of fire than the last accepted point was. With
// the entity 10 units away, a sphere of radius 2 around it gives a point at 8, with angle 0. A
// second sphere whose surface is at 7 but 5 degrees off the line is then skipped. If no surface is
// nearer, the result is the entity's position.
std::optional<Vector3> VFXHandler::GetPosOnTargetRegion(const Vector3& sourcePos) const {
  const Entity* entity = Owner().Get<Entity>();
  if (TargetRegions.empty() || !entity) return std::nullopt;
  Vector3 hitPoint = entity->GetActualPosition();
  float bestAngle = std::numeric_limits<float>::infinity();
  for (const TargetRegion& region : TargetRegions) {
    const Vector3 center = GetRegionPosition(region);
    const Vector3 offset = sourcePos - center;
    const float distance = glm::length(offset);
    // The surface point that faces the source. A source exactly at the center has no direction to
    // divide out, so the center itself is used.
    const Vector3 edge = distance > 0 ? center + offset / distance * region.Radius : center;
    const float angle = DegreesBetween(hitPoint - sourcePos, edge - sourcePos);
    if (angle > bestAngle || glm::distance(edge, sourcePos) >= glm::distance(hitPoint, sourcePos)) continue;
    hitPoint = edge;
    bestAngle = angle;
  }
  return hitPoint;
}

// ---- Windows for units inside

std::optional<VFXHandler::Window> VFXHandler::GetBestWindow(const Entity& passenger) const {
  const Entity* entity = Owner().Get<Entity>();
  if (!entity) engine::log::Error("GetBestWindow entity == null");
  if (!entity || entity->VFXWindows().empty()) return std::nullopt;
  const SceneObject& firstWindow = *entity->VFXWindows().front();
  const Entity* target = passenger.Target();
  if (!target) return Window{firstWindow.Position(), firstWindow.Rotation()};

  // If several windows face the target equally well, spreads the passengers along the row of these windows.
  const Vector3 toTarget = target->Owner().Position() - Owner().Position();
  const Vector3 direction = glm::length(toTarget) > 0 ? glm::normalize(toTarget) : Vector3(0, 0, 1);
  constexpr float kTolerance = 0.01f;
  float bestFacing = std::numeric_limits<float>::lowest();
  Vector3 rowStart(0), rowEnd(0);
  for (const auto& window : entity->VFXWindows()) {
    const float facing = glm::dot(window->Forward(), direction);
    // A better window restarts the row, and a later one within the tolerance moves its end.
    // Facings of 0.5, 0.9 and 0.895 give a row from the second window to the third.
    if (facing > bestFacing) {
      bestFacing = facing;
      rowStart = rowEnd = window->Position();
    } else if (bestFacing - facing < kTolerance) {
      rowEnd = window->Position();
    }
  }
  const Vector3 row = rowEnd - rowStart;
  const float length = glm::length(row);
  constexpr float kSpacing = 0.137f;  // distance between passengers with consecutive ids
  const float offset = std::abs(static_cast<float>(passenger.Owner().InstanceId())) * kSpacing;
  // Wraps the offset into the row: id 10 gives 1.37, which on a row of length 1 becomes 0.37. The
  // absolute value above keeps negative ids from landing before the row's start.
  const Vector3 position = length > 0 ? rowStart + row * (std::fmod(offset, length) / length) : rowStart;
  return Window{position, engine::LookRotation(direction)};
}

// ---- Death

void VFXHandler::onUnitDeath(const WylCombatSim::EntityId& id) {
  // The event is not specific to this unit, so deaths of others arrive here too.
  if (id != m_id) return;
  const Entity* entity = Owner().Get<Entity>();
  const EntityFXConfig* effects = entity ? entity->GetFXConfig() : nullptr;
  if (!effects || effects->DeathVFX.empty()) return;
  SceneObject* effect =
      VFXManager::CreateFX(effects->DeathVFX, Owner().Position(), Owner().Rotation(), Vector3(1), {}, /*max=*/1000);
  const AttackConfig* attack = entity->Attack();
  if (effect && attack && attack->RadiusAoE > 0) {
    if (auto* reticle = effect->GetInChildren<ReticleController>(engine::Inactive::Included)) {
      const float radius = effects->HitFX_UseDamageRadius ? 1 : attack->RadiusAoE;
      reticle->CreateReticles(radius, radius, effect);
      reticle->SetColor(config::CombatColors::ReticleColorFor(entity->IsLocalPlayer()));
    }
  }
  if (effect && !effects->DeathVFXBone.empty()) FollowBone(*effect, effects->DeathVFXBone);
  // Shakes even if the effect could not be created, but not if the config names no death effect,
  // because of the early return above.
  if (effects->HitFX_CameraShake != 0) CombatCameraManager::Shake(effects->HitFX_CameraShake);
}

// Moves the effect along with the first bone whose name contains `namePart`.
void VFXHandler::FollowBone(SceneObject& effect, const std::string& namePart) const {
  for (const auto& bone : Bones) {
    if (!bone) {
      engine::log::Error("ERROR! VFXHandler has null bones for Entity = {}", ObjectName());
    } else if (bone->Name().empty()) {
      engine::log::Error("ERROR! VFXHandler bone.name");
    } else if (engine::ContainsText(bone->Name(), namePart)) {
      // The first match in list order wins. Without a match the effect stays where it was created.
      return effect.GetOrAdd<VFXFollow>().SetNode(bone.Get());
    }
  }
}
