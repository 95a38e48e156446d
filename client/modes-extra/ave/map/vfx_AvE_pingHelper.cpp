/*
 * Draws a ring that grows and changes color over Duration seconds, by reshaping one mesh and
 * submitting it on each update until the time is up.
 */
#include "client/modes-extra/ave/map/vfx_AvE_pingHelper.h"

#include "client/world/render/GraphicsUtils.h"
#include "engine/core/Time.h"
#include "engine/render/Frame.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

using Rendering::GraphicsUtils;

REGISTER_CLASS(vfx_AvE_pingHelper, engine::Component, "PingHelper");

// Enabling the component again replays the ping from the start.
void vfx_AvE_pingHelper::OnEnable() {
  m_time = 0;
  m_update = true;
}

void vfx_AvE_pingHelper::OnStart() {
  m_mesh = GraphicsUtils::CreateRadialMesh(Width, Width, NumSubdivisions, StartColor, StartColor);
  if (m_mesh) m_mesh->MarkDynamic();
}

void vfx_AvE_pingHelper::OnUpdate() {
  if (!m_update || !m_mesh) return;
  m_time += engine::time::FrameTime();
  if (m_time >= Duration) {
    m_update = false;
    return;
  }
  const float fraction = engine::Clamp01(m_time / Duration);
  const Color color = engine::Lerp(StartColor, EndColor, ColorCurve.At(fraction));
  // Width is added so that the ring never starts at radius zero: curve 0.5, Radius 4 and Width 1
  // give 3.
  GraphicsUtils::UpdateRadialMesh(*m_mesh, AnimationCurve.At(fraction) * Radius + Width, Width, NumSubdivisions, color,
                                  color);
  engine::render::Draw(
      {.mesh = m_mesh, .material = Material, .transform = Owner().LocalToWorld(), .layer = Owner().Layer()});
}

// The component created the mesh, so it must also destroy it.
void vfx_AvE_pingHelper::OnDestroy() { engine::Destroy(m_mesh); }
