/*
 * Draws selection discs whose size springs towards a target, and lets units that stand close
 * together share one. Decals enter a static map under their ID when they start and leave it when
 * they are destroyed. In its update the manager splits a family into stragglers and a group, then
 * sets positions and target radii; each decal animates its own radius towards that target. The map
 * holds plain pointers, so a decal has to unregister before it goes away.
 */
#include "client/combat/scene/looks/CombatSelectionDecal.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "engine/core/Find.h"
#include "engine/core/Time.h"
#include "engine/render/MeshFilter.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(CombatSelectionDecal, engine::Component);
REGISTER_CLASS(CombatSelectionDecalManager, engine::Component);

using engine::Vector3;

// ---- Decal

void CombatSelectionDecal::OnStart() {
  auto& filter = Owner().GetOrAdd<engine::MeshFilter>();
  m_meshRenderer = &Owner().GetOrAdd<engine::MeshRenderer>();
  m_meshRenderer->SetSharedMaterial(Material);
  // The mesh has radius 1, so the local scale that OnUpdate sets is the radius itself.
  filter.mesh = CombatSelectionDecalManager::CreateDecalMesh(Vector3(0), 1);
  // Files the decal under its current ID. Unregister looks it up by ID again, so the ID must not
  // change in between.
  CombatSelectionDecalManager::Register(*this);
}

void CombatSelectionDecal::OnDestroy() { CombatSelectionDecalManager::Unregister(*this); }

void CombatSelectionDecal::UpdateMesh(const Vector3& center, float radius) {
  // The position jumps at once, while the radius follows through the spring in OnUpdate.
  Owner().SetPosition(center);
  m_targetRadius = radius;
}

void CombatSelectionDecal::OnUpdate() {
  constexpr float kRadialSpring = 75, kRadialDamping = 7.5f, kTolerance = 0.0001f;
  if (std::abs(m_currentRadius - m_targetRadius) > kTolerance) {
    const float seconds = engine::time::FrameTime();
    // A damped spring: velocity first, then radius. From radius 1 towards 2 in a frame of 0.02
    // seconds, the velocity becomes 1.5, damping leaves 1.275, and the radius grows to 1.0255.
    m_radialVelocity -= (m_currentRadius - m_targetRadius) * kRadialSpring * seconds;
    m_radialVelocity *= 1 - kRadialDamping * seconds;
    m_currentRadius += m_radialVelocity * seconds;
    Owner().SetLocalScale(Vector3(m_currentRadius));
  }
  if (m_meshRenderer) m_meshRenderer->SetEnabled(m_currentRadius != 0);
}

// ---- Manager

std::map<std::string, CombatSelectionDecalManager::Family, std::less<>> CombatSelectionDecalManager::m_decals;

void CombatSelectionDecalManager::Register(CombatSelectionDecal& decal) {
  Family& family = m_decals[decal.ID];
  // A decal that registers twice is still listed once, so it doesn't count double in the family's
  // center.
  if (!engine::Contains(family, &decal)) family.push_back(&decal);
}

void CombatSelectionDecalManager::Unregister(const CombatSelectionDecal& decal) {
  const auto family = m_decals.find(decal.ID);
  if (family == m_decals.end()) return;
  std::erase(family->second, &decal);
  // Empty families are removed, so Group never gets one and CenterOf does not divide by zero.
  if (family->second.empty()) m_decals.erase(family);
}

// Creates a very flat cone whose rim is above its center.
engine::Mesh* CombatSelectionDecalManager::CreateDecalMesh(const Vector3& center, float radius) {
  constexpr std::uint32_t kSegments = 16;
  // One center and 17 rim vertices. The first and last rim vertices lie in the same place and
  // close the circle.
  std::array<Vector3, kSegments + 2> vertices{center};
  std::array<engine::Vector2, kSegments + 2> uv{engine::Vector2(0.5f)};
  std::array<std::uint32_t, 3 * kSegments> indices;
  for (std::uint32_t i = 0; i <= kSegments; ++i) {
    const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / kSegments;
    const float x = std::sin(angle), z = std::cos(angle);
    vertices[i + 1] = center + radius * Vector3(x, 0.1f, z);
    uv[i + 1] = engine::Vector2(0.5f) + 0.5f * engine::Vector2(x, z);
    // Each triangle joins the center with two neighboring rim vertices; the last one, i = 15, uses
    // vertices 16 and 17. The final pass only adds a vertex, since a triangle there would overrun
    // the 48 indices.
    if (i < kSegments) std::ranges::copy(std::array{0u, i + 1, i + 2}, &indices[3 * i]);
  }
  auto* mesh = engine::MakeAsset<engine::Mesh>();
  mesh->SetVertices(vertices);
  mesh->SetUv(uv);
  mesh->SetTriangles(indices);
  return mesh;
}

// Stops after the first family whose units all stand alone; the discs of later families are not updated in this frame.
void CombatSelectionDecalManager::OnUpdate() {
  for (const auto& [id, family] : m_decals) {
    if (!Group(family)) return;
  }
}

static Vector3 PositionOfUnit(const CombatSelectionDecal* decal) {
  // Measures the unit and not the decal: UpdateMesh moves a shared disc to the center of its
  // group, so its own position says nothing about where its unit stands.
  const engine::SceneObject* unit = decal->Owner().Parent();
  return unit ? unit->Position() : decal->Owner().Position();
}

static Vector3 CenterOf(const std::vector<CombatSelectionDecal*>& decals) {
  Vector3 sum(0);
  for (const auto* decal : decals) sum += PositionOfUnit(decal);
  return sum / static_cast<float>(decals.size());
}

bool CombatSelectionDecalManager::Group(const Family& family) {
  constexpr float kBuffer = 1.5f;
  const Vector3 familyCenter = CenterOf(family);
  Family group;
  for (CombatSelectionDecal* decal : family) {
    const Vector3 position = PositionOfUnit(decal);
    // Distances are taken from the center of the whole family, stragglers included. With units at
    // x = 0, 1, 1, 2 and 6 and a limit of 2, that center is 2, so only the unit at 6 stands alone.
    if (glm::distance(position, familyCenter) > decal->MaxGroupDistance) {
      decal->UpdateMesh(position, decal->IndividualSize);
    } else {
      group.push_back(decal);
      // Every member's disc is turned off here, and the first member's is turned on again below.
      // The order must stay this way.
      decal->DisableDecal();
    }
  }
  if (group.empty()) return false;
  // The center is taken again without the stragglers. In the example above it moves to x = 1, the
  // reach is 1, and the shared disc gets radius 2.5.
  const Vector3 center = CenterOf(group);
  float reach = 0;
  for (const auto* decal : group) reach = std::max(reach, glm::distance(PositionOfUnit(decal), center));
  group.front()->UpdateMesh(center, reach + kBuffer);
  return true;
}
