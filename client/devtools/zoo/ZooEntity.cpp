/*
 * Keeps a list of the enabled models and fits each model's scale, hit radius and plinth to its
 * configuration. OnStart finds the setup through the hash of entityName, scales the child,
 * measures it with ComputeHitRadius and then adjusts the plinth. With autoPlinthScale the model's
 * width determines the plinth; otherwise the plinth's width determines the hit radius.
 */
#include "client/devtools/zoo/ZooEntity.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/EntityConfigManager.h"
#include "client/kernel/HashUtils.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/Rules.h"
#include "client/rules/data/RulesFacade.h"
#include "engine/anim/Animator.h"
#include "engine/render/MeshFilter.h"
#include "engine/render/SkinnedMeshRenderer.h"

REGISTER_CLASS(ZooEntity, engine::Component);

// OnEnable adds and OnDisable removes, so these plain pointers refer to enabled models. Code that
// loops over All must not enable or disable models meanwhile, since that changes the vector.
static std::vector<ZooEntity*> zooEntities;

const std::vector<ZooEntity*>& ZooEntity::All() { return zooEntities; }
void ZooEntity::OnEnable() { zooEntities.push_back(this); }
void ZooEntity::OnDisable() { std::erase(zooEntities, this); }

void ZooEntity::OnStart() {
  // Stays in effect if no child below qualifies.
  hitRadius = 1;
  LetAnimationsRun();
  for (const auto& child : Owner().Children()) {
    const Entity* entity = child->Get<Entity>();
    // Skips children that aren't entities and entities that already have a configuration.
    if (!entity || entity->Config()) continue;
    const EntityConfig* config =
        EntityConfigManager::Instance().GetEntityConfigByID(WylCommon::HashUtils::sGenHash(entityName));
    const EntitySetupConfig* setup =
        config ? RulesFacade::Instance().rules->EntitySetupConfigs.Find(config->id) : nullptr;
    if (!setup) continue;
    // The scale has to be set before measuring, because the measurement uses world matrices.
    child->SetLocalScale(Vector3(setup->Scale));
    ComputeHitRadius(*child);
    // With autoPlinthScale, a plinthScale of 0 makes the radius 0, and the plinth then keeps its
    // size.
    if (hitRadius > 0) {
      if (autoPlinthScale) {
        SetPlinthScale(2 * hitRadius);
      } else {
        ApplyPlinthScale(setup->Scale);
      }
    }
    // Only the first child with a setup is handled.
    return;
  }
}

void ZooEntity::LetAnimationsRun() {
  std::vector<engine::Animator*> animators;
  // Inactive parts are included so that their animators have the right speed when they are
  // switched on.
  Owner().GetAllInChildren(animators, engine::Inactive::Included);
  for (auto* animator : animators) animator->speed = 1;
}

void ZooEntity::applyRotationYDeg(float degAngle) {
  // Multiplying on the right turns the model about its own vertical axis, starting from its
  // present rotation.
  Owner().SetRotation(Owner().Rotation() * engine::AngleAxis(degAngle, {0, 1, 0}));
}

// ---- Width

void ZooEntity::SetPlinthScale(float diameter) {
  // Replaces the width, whereas ApplyPlinthScale multiplies it, so calling that one twice scales
  // twice. Both keep the height.
  if (SceneObject* plinth = Plinth()) plinth->SetLocalScale({diameter, plinth->LocalScale().y, diameter});
}

void ZooEntity::ApplyPlinthScale(float scale) {
  if (SceneObject* plinth = Plinth()) plinth->SetLocalScale(plinth->LocalScale() * Vector3(scale, 1, scale));
}

float ZooEntity::ApplyTransform(const Vector3& objPos, const engine::Bounds& box, const engine::Matrix& matrix) {
  float maxDistance = 0;
  const Vector3 low = box.Min();
  const Vector3 high = box.Max();
  // The three bits of the number pick low or high for x, y and z: corner 5 takes high x, low y and
  // high z. All eight are tried because a rotation can make any of them the farthest.
  for (int corner = 0; corner < 8; ++corner) {
    const Vector3 localCorner(corner & 1 ? high.x : low.x, corner & 2 ? high.y : low.y, corner & 4 ? high.z : low.z);
    const Vector3 position(matrix * engine::Vector4(localCorner, 1));
    // Height is ignored: a corner 3 away in x and 4 in z counts as 5.
    maxDistance = std::max(maxDistance, std::hypot(position.x - objPos.x, position.z - objPos.z));
  }
  return maxDistance;
}

static float WidthOfMeshes(const engine::SceneObject& object) {
  float maxDistance = 0;
  std::vector<engine::MeshFilter*> meshes;
  object.GetAllInChildren(meshes);
  for (const auto* form : meshes) {
    if (!form->mesh) continue;
    // Distances are taken from the object's own position, so a mesh that sits off to one side
    // widens the result.
    maxDistance = std::max(maxDistance, ZooEntity::ApplyTransform(object.Position(), form->mesh->GetBounds(),
                                                                  form->Owner().LocalToWorld()));
  }
  return maxDistance;
}

void ZooEntity::ComputeHitRadius(const SceneObject& object) {
  // For a square footprint the distance to a corner is the square root of 2 times half the side,
  // so about 2.83 gives a radius of 2. Tiny models still get 0.5.
  const auto radiusOf = [](float diagonal) { return std::max(diagonal / std::numbers::sqrt2_v<float>, 0.5f); };
  if (!autoPlinthScale) {
    if (const SceneObject* plinth = Plinth()) hitRadius = radiusOf(WidthOfMeshes(*plinth));
    return;
  }
  float maxDistance = WidthOfMeshes(object);
  std::vector<engine::SkinnedMeshRenderer*> skins;
  object.GetAllInChildren(skins);
  for (auto* skin : skins) {
    const engine::Bounds bounds = skin->WorldBounds();
    // These bounds are already in world space, hence the identity matrix, and they are measured
    // from their own centre.
    maxDistance = std::max(maxDistance, ApplyTransform(bounds.center, bounds, engine::Matrix(1)));
  }
  // The factor comes after the minimum, so a plinthScale of 0.8 can bring the radius down to 0.4.
  hitRadius = radiusOf(maxDistance) * plinthScale;
}
