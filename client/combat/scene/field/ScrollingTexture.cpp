/*
 * Scrolls a texture by writing scale and offset into one material slot of a mesh. Entity updates
 * from the simulation set the state: where the mesh was while deploying, whether it moves, and
 * that it stops at death. OnUpdate then advances ScrollOffset each frame, by elapsed time or
 * through FollowMesh by distance, and hands it to the renderer.
 */
#include "client/combat/scene/field/ScrollingTexture.h"

#include <cmath>

#include "client/core/simulation/FrameRecord.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(ScrollingTexture, engine::Component);

using engine::Vector3;

void ScrollingTexture::OnCreate() {
  if (!TargetMesh) TargetMesh = Owner().Get<engine::Renderer>();
  if (TargetMesh) TargetMesh->SetPropertyBlock(nullptr, MaterialIndex);
}

void ScrollingTexture::Initialize(const EntityConfig&, const WylCombatSim::EntityInfo&) { ScrollOffset = {0, 0}; }

void ScrollingTexture::UpdateFromEntityInfo(const WylCombatSim::EntityInfo& entityInfo) {
  const auto hasFlag = [&](SimBridge::eEntityFlags flag) { return SimBridge::HasFlag(entityInfo.flags, flag); };
  // Tracking the center during deployment gives FollowMesh its starting point; otherwise its first
  // step would be measured from the world origin.
  if (hasFlag(SimBridge::kEF_Deploying)) {
    if (TargetMesh) LastMeshPosition = TargetMesh->WorldBounds().center;
  } else if (hasFlag(SimBridge::kEF_Dead)) {
    if (TargetMesh) TargetMesh->SetPropertyBlock(nullptr, MaterialIndex);
    // Clearing bIsMoving alone would not stop modes that ignore it, such as Always or bForceOn.
    SetEnabled(false);
    bIsMoving = false;
  } else if (ScrollMode == ScrollingTextureDriverMode::WhileMoving ||
             ScrollMode == ScrollingTextureDriverMode::MeshPositionDriven) {
    bIsMoving = hasFlag(SimBridge::kEF_Moving);
  }
}

void ScrollingTexture::OnUpdate() {
  using enum ScrollingTextureDriverMode;
  if (!TargetMesh || !TargetMesh->IsEnabled()) return;
  if (bForceOn || ScrollMode == Always || (ScrollMode == WhileMoving && bIsMoving)) {
    ScrollOffset += ScrollRate * engine::time::FrameTime();
  } else if (ScrollMode == MeshPositionDriven) {
    FollowMesh();
  } else {
    return;
  }
  AffectedProperties.SetVector(TextureIDName, {1, 1, ScrollOffset.x, ScrollOffset.y});
  TargetMesh->SetPropertyBlock(&AffectedProperties, MaterialIndex);
}

// Scrolls by the distance that the mesh has moved. The direction depends on how the object faces relative to the
// motion.
void ScrollingTexture::FollowMesh() {
  const Vector3 center = TargetMesh->WorldBounds().center;
  const Vector3 movement = center - LastMeshPosition;
  if (movement.x == 0 && movement.y == 0) return;
  const float angle = glm::degrees(std::atan2(movement.z, movement.x));
  const Vector3 forward = engine::AngleAxis(angle, {0, 1, 0}) * (Owner().Rotation() * Vector3(0, 0, 1));
  // An object moving the way it faces gets forward = (1, 0, 0). Facing and moving 2 units along
  // +z, the angle is 90, and a rate of {1, 0} adds {2, 0}; backing up subtracts it.
  ScrollOffset += ScrollRate * engine::Vector2(forward.x, forward.z) * glm::length(movement);
  LastMeshPosition = center;
}
