/*
 * Draws a flat ring on the ground around an object in each update. The mesh is built on the first
 * update and again after SetRadius has changed the radius.
 */
#include "client/fx/DecalController.h"

#include "client/world/render/GraphicsUtils.h"
#include "engine/render/Frame.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(DecalController, engine::Component);
REGISTER_CLASS(RadialDecalController, DecalController);

void RadialDecalController::SetRadius(float radius) {
  m_isDirty |= radius != Radius;
  Radius = radius;
}

void RadialDecalController::OnUpdate() {
  constexpr int kSubdivisions = 64;
  constexpr float kHeightAboveGround = 0.1f;
  // Only SetRadius sets the flag again, so writing Radius, LineWidth or Color directly after the
  // first update leaves the old mesh in use.
  if (std::exchange(m_isDirty, false)) {
    m_radialMesh = Rendering::GraphicsUtils::CreateRadialMesh(Radius, LineWidth, kSubdivisions, Color, Color);
  }
  if (!m_radialMesh || !Material) return;
  const engine::Vector3 position = Owner().Position();
  // Takes just x and z from the object: at a height of 7 its ring still lies at 0.1, unrotated and
  // unscaled.
  engine::render::Draw({.mesh = m_radialMesh,
                        .material = Material,
                        .transform = engine::Compose({position.x, kHeightAboveGround, position.z}, engine::kNoRotation,
                                                     engine::Vector3(1))});
}
