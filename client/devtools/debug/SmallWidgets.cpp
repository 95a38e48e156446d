/*
 * Draws a flat wedge of adjustable size, tells the size of a battlefield, sets the flags of two
 * menu components and logs where items come from. For the wedge, Init creates the mesh, SetParams
 * only stores the wanted values, and OnUpdate rebuilds the mesh once they differ from those it was
 * built with. Init has to come first, because the rebuild writes into the mesh it made.
 */
#include "client/devtools/debug/SmallWidgets.h"

#include <cmath>
#include <numbers>
#include <vector>

#include "client/rules/data/WorldRulesFacade.h"
#include "client/world/finder/LocateUtils.h"
#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/gui/DevMenu.h"
#include "engine/render/MeshFilter.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

using engine::Vector3;

REGISTER_CLASS(DebugWedge, engine::Component);
REGISTER_CLASS(MapMesh, engine::Component);
REGISTER_CLASS(ThisIsComment, engine::Component);
REGISTER_CLASS(LocateUtilsTester, engine::Component);
REGISTER_CLASS(FPSDisplay, engine::Component);
REGISTER_CLASS(DrawVectors, engine::Component);
REGISTER_CLASS(Hux::UI::AddUIDebugMenu, engine::Component);
REGISTER_CLASS(Hux::DebugMenu::QueltDefaultDebugMenus, engine::Component);

// ---- The wedge

void DebugWedge::Init(float radius, float angleDeg) {
  Owner().GetOrAdd<engine::MeshFilter>().mesh = engine::MakeAsset<engine::Mesh>();
  SetParams(radius, angleDeg);
  UpdateMesh(radius, angleDeg);
}

void DebugWedge::SetParams(float radius, float angleDeg) {
  m_NewRadius = radius;
  m_NewAngleDeg = angleDeg;
}

void DebugWedge::OnUpdate() {
  if (m_NewRadius != m_Radius || m_NewAngleDeg != m_AngleDeg) UpdateMesh(m_NewRadius, m_NewAngleDeg);
}

// Builds the sector from triangles, about one for each unit of the arc's length.
void DebugWedge::UpdateMesh(float radius, float angleDeg) {
  m_Radius = radius;
  m_AngleDeg = angleDeg;
  const float arcLength = radius * 2 * std::numbers::pi_v<float> * angleDeg / 360;
  // The added 1 leaves one triangle even for an arc of length 0, so the loop below does not divide
  // by zero. Radius 5 and 90 degrees give an arc of about 7.85 and thus 8 triangles.
  const std::uint32_t triangleCount = static_cast<std::uint32_t>(arcLength) + 1;
  const float angle = glm::radians(angleDeg);
  std::vector<Vector3> points{{0, 0, 0}};
  std::vector<std::uint32_t> indices;
  // Eight triangles need nine points on the rim, hence the <=. They run from plus to minus half
  // the angle, and rim point i has index i + 1, since index 0 is the center.
  for (std::uint32_t i = 0; i <= triangleCount; ++i) {
    const float direction = angle / 2 - static_cast<float>(i) / static_cast<float>(triangleCount) * angle;
    points.emplace_back(std::cos(direction), 0, std::sin(direction));
    if (i < triangleCount) indices.insert(indices.end(), {0, i + 1, i + 2});
  }
  engine::Mesh& mesh = *Owner().Get<engine::MeshFilter>()->mesh;
  mesh.Clear();
  mesh.SetVertices(points);
  mesh.SetTriangles(indices);
  // The rim points lie on a circle of radius 1, so the scale alone gives the wedge its size.
  Owner().SetLocalScale({radius, 1, radius});
}

// ---- The battlefield

void MapMesh::GetDimensions(float& edgeLengthX, float& edgeLengthZ) const {
  edgeLengthX = m_EdgeLengthX;
  edgeLengthZ = m_EdgeLengthZ;
  // With the default on, the object needs a renderer of its own.
  if (!m_UseDefaultDimensions) return;
  const Vector3 size = Owner().Get<engine::Renderer>()->WorldBounds().size;
  edgeLengthX = size.x;
  edgeLengthZ = size.z;
}

// ---- Menus

void Hux::UI::AddUIDebugMenu::OnCreate() {
  Owner().KeepAcrossScenes();
  AddUIMenu();
}

void Hux::DebugMenu::QueltDefaultDebugMenus::OnCreate() {
  Owner().KeepAcrossScenes();
  AddZentroMenus();
}

// ---- Goods

void LocateUtilsTester::Test() { LocateUtils::UnitTest_GetBestSource(); }

static const engine::DevMenu sourcesOfGoods("Log/Where goods come from", [] {
  for (const auto* item : WorldRulesFacade::Instance().GetAllItemConfigs()) {
    const LocateUtils::Source source = LocateUtils::GetBestSourceForItem(item->id);
    // An item without a source is still logged, as "nowhere".
    engine::log::Info("{}: {} {}", item->id, source ? engine::EnumName(source->sourceType) : "nowhere",
                      source ? source->item : "");
  }
});
