/*
 * Draws up to three rings per frame from curves that give radius and brightness for the time
 * within the current round. OnUpdate first lets Advance move the clock, then passes each enabled
 * ring's values to DrawRing, which rebuilds that ring's mesh. The meshes are created once in
 * OnCreate and rewritten while the component runs; OnDestroy releases them.
 */
#include "client/ui/hud/radial/RadialUIController.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/Time.h"
#include "engine/render/Frame.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

REGISTER_CLASS(RadialUIController, engine::Component);

using engine::Vector3;

void RadialUIController::OnCreate() {
  for (auto& mesh : m_meshes) {
    mesh = engine::MakeAsset<engine::Mesh>();
    mesh->MarkDynamic();
  }
}

void RadialUIController::OnEnable() {
  m_timer = 0;
  m_startDelay = StartDelay;
}

void RadialUIController::OnDestroy() {
  for (const auto& mesh : m_meshes) engine::Destroy(mesh);
}

// The time by which a frame exceeds the start delay counts for the first round.
bool RadialUIController::Advance(float seconds) {
  if (m_startDelay > 0) {
    m_startDelay -= seconds;
    return false;
  }
  m_timer += m_startDelay < 0 ? -m_startDelay : seconds;
  m_startDelay = 0;
  // Subtracting keeps the excess, so rounds do not drift: with a ResetTime of 3, 3.01 becomes
  // 0.01.
  if (m_timer > ResetTime) m_timer -= ResetTime;
  return true;
}

void RadialUIController::OnUpdate() {
  constexpr float kHoleRadius = 0.1f;  // makes the first disc a ring
  // Without a material Advance is not reached, so the delay and the round stand still until there
  // is one.
  if (!Material || !Advance(engine::time::UnscaledFrameTime())) return;
  if (const float radius = MeshARadius.At(m_timer); UseMeshA) {
    // The width leaves a hole of kHoleRadius. Up to that radius the width is not positive and
    // DrawRing draws nothing.
    DrawRing(*m_meshes[0], radius, radius - kHoleRadius, MeshAFade.At(m_timer));
  }
  if (UseMeshB) DrawRing(*m_meshes[1], MeshBRadius.At(m_timer), LineWidth, MeshBFade.At(m_timer));
  if (UseMeshC) DrawRing(*m_meshes[2], MeshCRadius.At(m_timer), LineWidth, MeshCFade.At(m_timer));
}

void RadialUIController::DrawRing(engine::Mesh& mesh, float radius, float width, float brightness) {
  constexpr std::uint32_t kSegments = 64;
  static const int gui = engine::layers::Find("GUI");
  if (radius <= 0 || width <= 0) return;
  std::array<Vector3, 2 * kSegments> vertices;
  std::array<std::uint32_t, 6 * kSegments> indices;
  for (std::uint32_t i = 0; i < kSegments; ++i) {
    const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / kSegments;
    const Vector3 direction(std::sin(angle), std::cos(angle), 0);
    vertices[2 * i] = direction * radius;
    vertices[2 * i + 1] = direction * std::max(radius - width, 0.f);
    const std::uint32_t at = 2 * i, next = 2 * ((i + 1) % kSegments);
    // Even indices are outer points, odd ones inner. Segment 0 gives 0, 2, 1 and 2, 3, 1; the
    // modulo joins segment 63 to segment 0.
    std::ranges::copy(std::array{at, next, at + 1, next, next + 1, at + 1}, &indices[6 * i]);
  }
  std::array<engine::Color, 2 * kSegments> colors;
  // As brightness falls to 0, the color goes to black but alpha goes to 1: an alpha of 0.4 at
  // brightness 0.5 gives 0.7.
  colors.fill({Color.r * brightness, Color.g * brightness, Color.b * brightness, 1 + (Color.a - 1) * brightness});
  mesh.SetVertices(vertices);
  mesh.SetColors(colors);
  mesh.SetTriangles(indices);
  engine::render::Draw({.mesh = &mesh, .material = Material, .transform = Owner().LocalToWorld(), .layer = gui});
}
