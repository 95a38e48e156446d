/*
 * Keeps a color for each hex of the map, stamps the hexes into a mask texture and shows this mask
 * on a plane under the camera's view. Init must come first, as it creates the grid and the mask.
 * UpdateHex then only sets targets; OnUpdate advances the transitions and redraws the mask until
 * all hexes have settled. The plane gets the mask and its mapping through ShowMask and places
 * itself anew each frame, except in a capture, where UpdateMesh does so on request.
 */
#include "client/modes-extra/ave/map/AvEFogController.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <numbers>
#include <tuple>

#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/render/GraphicsUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Time.h"
#include "engine/render/MeshFilter.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

using engine::Color;
using engine::Vector2;
using engine::Vector3;
using engine::Vector4;

REGISTER_CLASS(AvEFogController, engine::Component);
REGISTER_CLASS(AvEFogMeshGenerator, engine::Component);

// ---- Single hex

static int StepsBetween(AvE::NodeStatus from, AvE::NodeStatus to) {
  // Transitions walk through the statuses in their numeric order, so the order of the enum's
  // values decides which colors a hex passes on its way.
  return static_cast<int>(to) - static_cast<int>(from);
}
static int SignOf(int number) { return (number > 0) - (number < 0); }

// Without animation the progress jumps to 1, and the next Advance completes the transition, so
// even this change waits for OnUpdate. A settled hex starts at minus the delay: with a delay of
// 0.5 it stands still for half the duration of a transition. A hex already in transition keeps its
// progress, and the delay is ignored.
bool AvEFogController::HexInfo::Toggle(NodeStatus target, bool animated, float delay) {
  if (target == m_statusPreferred) return false;
  if (!animated) {
    m_lerpValue = 1;
  } else if (m_statusCurrent == m_statusPreferred) {
    m_lerpValue = -delay;
  }
  m_statusPreferred = target;
  return true;
}

bool AvEFogController::HexInfo::Advance(float step, const AvEFogController& controller) {
  if (m_statusCurrent == m_statusPreferred) return false;
  m_lerpValue += step;
  if (m_lerpValue > 0) {
    const int steps = StepsBetween(m_statusCurrent, m_statusPreferred);
    const float steppedProgress = std::min(m_lerpValue, 1.0f) * static_cast<float>(steps);
    // The progress is spread over all steps. Two steps up at a progress of 0.75 give 1.5: one step
    // is done, and the color is halfway to the next status. At a progress of 1, this is the target
    // itself and the blend weight is 0, so the color beyond it does not matter.
    const int from = static_cast<int>(m_statusCurrent) + static_cast<int>(steppedProgress);
    m_localLerpValue = steppedProgress - std::trunc(steppedProgress);
    m_currentColor = engine::Lerp(controller.GetColor(static_cast<NodeStatus>(from)),
                                  controller.GetColor(static_cast<NodeStatus>(from + SignOf(steps))), m_localLerpValue);
  }
  if (m_lerpValue >= 1) {
    m_lerpValue = 0;
    m_statusCurrent = m_statusPreferred;
  }
  // Also true in the step that completes the transition, so that the final color still reaches the
  // mask, and during a delay, so that OnUpdate keeps counting it down.
  return true;
}

// A hex in transition is drawn between the hexes of its old status and the hexes of its new one.
int AvEFogController::HexInfo::DrawOrder() const {
  const int steps = StepsBetween(m_statusCurrent, m_statusPreferred);
  const float steppedProgress = engine::Clamp01(m_lerpValue) * static_cast<float>(steps);
  const int status = static_cast<int>(m_statusCurrent) + static_cast<int>(steppedProgress);
  // Settled and delayed hexes get even numbers, moving ones the odd number in between. From status
  // 0 to 2 at a progress of 0.75, status 1 is reached and the result is 3, between the 2 of status
  // 1 and the 4 of status 2.
  return 2 * status + (m_lerpValue >= 0 ? SignOf(steps) : 0);
}

// ---- All hexes

void AvEFogController::OnCreate() {
  if (InitOnAwake) Init(NumHexesX, NumHexesY);
}

void AvEFogController::Init(int width, int height) {
  NumHexesX = width;
  NumHexesY = height;
  const int columns = static_cast<int>(static_cast<float>(width) * HEX_PIXEL_WIDTH);
  const int rows = static_cast<int>(static_cast<float>(height) * HEX_PIXEL_VERTICAL_OFFSET);
  // The side is the next power of two that holds both extents. 16x16 hexes need 110 by 96 pixels
  // and get a mask of 128.
  const auto side = std::bit_ceil(static_cast<unsigned>(std::max({columns, rows, 1})));
  m_textureSize = static_cast<int>(std::clamp(side, 16u, 2048u));
  // The list points into m_hexes, so it must be emptied before the grid is replaced. Scale
  // overrides are dropped too and have to be set again after each Init.
  m_activeHexes.clear();
  m_scaleMultipliers.clear();
  m_hexes = {width, height};
  m_rt = engine::MakeAsset<engine::RenderTexture>(m_textureSize, m_textureSize);
  m_rt->SetWrap(engine::Texture::Wrap::Clamp);
  if (!m_camera) MakeCamera();
  DrawMask();
  if (auto* plane = Owner().Get<AvEFogMeshGenerator>()) {
    plane->ShowMask(m_rt.Get(),
                    CalcWorldToFogMaskScaleAndOffset(static_cast<float>(columns), static_cast<float>(rows)));
  }
}

void AvEFogController::InitForCapture(int width, int height) {
  Owner().SetLayer(engine::layers::kDefault);
  // The plane's OnStart picks its layer by this state, so the call has to come before OnStart.
  if (auto* plane = Owner().Get<AvEFogMeshGenerator>()) plane->renderState = AvERenderState::Capture;
  Init(width, height);
}

AvEFogController::HexInfo& AvEFogController::GetHex(int x, int y) {
  std::optional<HexInfo>& hex = m_hexes.At(x, y);
  if (hex) return *hex;
  const float* scale = engine::FindByKey(m_scaleMultipliers, {x, y});
  hex.emplace();
  hex->ID = m_nextId++;
  hex->m_currentColor = ColorHidden;
  // Odd rows are shifted by half a hex, and rows run down from the top of the mask. With a side of
  // 128, hex (0, 0) is centered at (0, 119) and hex (1, 1) at about (10.4, 113).
  hex->center = {
      static_cast<float>(x) * HEX_PIXEL_WIDTH + (y % 2 != 0 ? HEX_PIXEL_WIDTH / 2 : 0),
      static_cast<float>(m_textureSize) - HEX_PIXEL_HEIGHT - static_cast<float>(y) * HEX_PIXEL_VERTICAL_OFFSET - 1};
  // The default scale of 1.25 gives a radius of 5 instead of 4, so neighboring stamps overlap and
  // their drawing order shows.
  hex->radius = HEX_PIXEL_SIZE * (scale ? *scale : DefaultFogCutoutScale);
  return *hex;
}

void AvEFogController::SetScaleOverride(HexPos pos, float scale) { m_scaleMultipliers[pos] = scale; }

bool AvEFogController::UpdateHex(HexInfo& hex, NodeStatus status, bool animate, float delay) {
  // A hex enters the list once, with its first status. Hexes that never got one are not stamped;
  // the mask's background already has the hidden color.
  if (!std::exchange(hex.isActive, true)) m_activeHexes.push_back(&hex);
  const bool hasChanged = hex.Toggle(status, animate, delay);
  m_isChanging |= hasChanged;
  return hasChanged;
}

void AvEFogController::UpdateMesh(const engine::Camera& camera) {
  if (auto* plane = Owner().Get<AvEFogMeshGenerator>()) plane->CalculateMeshMatrix(&camera);
}

const Color& AvEFogController::GetColor(NodeStatus status) const {
  switch (status) {
    case NodeStatus::Hidden: return ColorHidden;
    case NodeStatus::Actionable: return ColorActionable;
    case NodeStatus::Cleared: return ColorCleared;
    default: return ColorRevealed;
  }
}

Vector4 AvEFogController::CalcWorldToFogMaskScaleAndOffset(float xPixelCount, float yPixelCount) const {
  constexpr float kColumnWidth = 86.60254f, kRowHeight = 75;  // in world units
  const auto side = static_cast<float>(m_textureSize);
  // For 16x16 hexes and a side of 128, the map's world width of 1385.6 maps to 110/128, the part
  // of the mask that its columns fill. The offset of 9/128 is the distance of row 0's center from
  // the top, so it has to match the center computed in GetHex.
  return {xPixelCount / (side * static_cast<float>(NumHexesX) * kColumnWidth),
          yPixelCount / (side * static_cast<float>(NumHexesY) * kRowHeight), 0, (HEX_PIXEL_HEIGHT + 1) / side};
}

void AvEFogController::OnUpdate() {
  if (!m_isChanging) return;
  m_isChanging = false;
  const float step = TransitionSpeed * engine::time::FrameTime();
  // The operator |= does not short-circuit, so every hex advances even after one has reported a
  // change.
  for (HexInfo* hex : m_activeHexes) m_isChanging |= hex->Advance(step, *this);
  if (m_isChanging) DrawMask();
}

// ---- The mask

void AvEFogController::MakeCamera() {
  m_stamps = engine::MakeAsset<engine::Mesh>();
  m_stamps->MarkDynamic();
  m_camera = engine::SceneObject::Create("FogMaskCamera", &Owner())->Add<engine::Camera>();
  m_camera->SetEnabled(false);  // renders only on request
  m_camera->isOrthographic = true;
  m_camera->clear = engine::Camera::Clear::Color;
  // The camera draws no scene objects, only the command list. The list refers to m_stamps, so
  // DrawMask just refills this mesh and need not record the list again.
  m_camera->cullingMask = 0u;
  m_drawing.Draw(m_stamps, HexStampMaterial, engine::Matrix(1));
  m_drawing.AddTo(*m_camera, engine::CommandList::When::AfterAll);
}

void AvEFogController::DrawMask() {
  static const auto kCorners = [] {
    std::array<Vector2, 6> corners;
    for (std::size_t i = 0; i < corners.size(); ++i) {
      // The corners lie at 30, 90, 150 degrees and so on, which puts one at the top. The width is
      // 2 * cos(30°) * 4 = 6.93 pixels, the distance between columns.
      const float angle = std::numbers::pi_v<float> * (1 / 6.0f + static_cast<float>(i) / 3);
      corners[i] = {std::cos(angle), std::sin(angle)};
    }
    return corners;
  }();
  // Among hexes in the same transition, the most advanced ones are on top.
  std::ranges::sort(m_activeHexes, {}, [](const HexInfo* hex) {
    const int order = hex->DrawOrder();
    // The ID settles ties. The sort is not stable, so without it overlapping hexes of equal rank
    // could swap places between two redraws.
    return std::tuple(order, order % 2 != 0 ? hex->m_localLerpValue : 0, hex->ID);
  });
  m_corners.clear();
  m_colors.clear();
  m_triangles.clear();
  const float pixel = 2 / static_cast<float>(m_textureSize);  // the mask reaches from -1 to 1
  for (const HexInfo* hex : m_activeHexes) {
    const auto firstIndex = static_cast<std::uint32_t>(m_corners.size());
    for (const Vector2& corner : kCorners) {
      m_corners.emplace_back((hex->center + corner * hex->radius) * pixel - 1.0f, 0);
      m_colors.push_back(hex->m_currentColor);
    }
    // Four triangles fan out from the first corner of each hex.
    for (std::uint32_t i = 2; i < kCorners.size(); ++i)
      m_triangles.insert(m_triangles.end(), {firstIndex, firstIndex + i, firstIndex + i - 1});
  }
  m_stamps->SetVertices(m_corners);
  m_stamps->SetColors(m_colors);
  m_stamps->SetTriangles(m_triangles);
  m_camera->background = ColorHidden;
  // Init replaces the texture, so the target is set again for each drawing.
  m_camera->target = m_rt;
  m_camera->Render();
  Rendering::GraphicsUtils::BlurRenderTarget(*m_rt);
}

// ---- The plane

void AvEFogMeshGenerator::OnStart() {
  static const int worldLayer = engine::layers::Find("World");
  // The object is created without the owner as its parent, unlike the mask's camera, and OnDestroy
  // removes it explicitly.
  m_fogObj = engine::SceneObject::Create("Fog");
  m_fogObj->SetLayer(renderState == AvERenderState::Capture ? engine::layers::kDefault : worldLayer);
  m_fogObj->Add<engine::MeshFilter>()->mesh = GenerateMesh();
  auto* renderer = m_fogObj->Add<engine::MeshRenderer>();
  renderer->castShadows = engine::Renderer::Shadows::Off;
  renderer->SetSharedMaterial(FogMaterial);
  renderer->SetPropertyBlock(&m_values);
  CalculateMeshMatrix();
  ReactiveViewLayer::Dispatcher::Dispatch(AvE::FogInitialized());
}

void AvEFogMeshGenerator::OnDestroy() { engine::Destroy(m_fogObj); }

// May run before OnStart: the values are kept in m_values, and OnStart applies them once the
// renderer exists.
void AvEFogMeshGenerator::ShowMask(engine::RenderTexture* mask, const Vector4& worldToMask) {
  m_values.SetTexture("_FogHexMask", mask);
  m_values.SetVector("_FogHexMask_ST", worldToMask);
  if (auto* renderer = m_fogObj ? m_fogObj->Get<engine::Renderer>() : nullptr) renderer->SetPropertyBlock(&m_values);
}

engine::Mesh* AvEFogMeshGenerator::GenerateMesh() const {
  const auto cells = static_cast<std::uint32_t>(std::max(SubDivisions, 1));
  std::vector<Vector3> vertices, normals;
  std::vector<Vector2> uv;
  std::vector<std::uint32_t> indices;
  for (std::uint32_t row = 0; row <= cells; ++row) {
    for (std::uint32_t column = 0; column <= cells; ++column) {
      const Vector2 fraction = Vector2(column, row) / static_cast<float>(cells);
      vertices.emplace_back(fraction.x - 0.5f, 0, fraction.y - 0.5f);
      normals.emplace_back(0, 1, 0);
      uv.push_back(fraction);
      // The last row and column only close the grid and start no cell of their own. With 3
      // subdivisions there are 16 vertices but 9 cells.
      if (row == cells || column == cells) continue;
      const std::uint32_t index = row * (cells + 1) + column, indexAbove = index + cells + 1;
      indices.insert(indices.end(), {index, indexAbove, index + 1, indexAbove, indexAbove + 1, index + 1});
    }
  }
  auto* mesh = engine::MakeAsset<engine::Mesh>();
  mesh->SetName(fmt::format("Generated Plane: {0}x{0}", cells));
  mesh->SetVertices(vertices);
  mesh->SetNormals(normals);
  mesh->SetUv(uv);
  mesh->SetTriangles(indices);
  return mesh;
}

// Returns where the ray meets the plane, also behind the camera, but at most `maxDistance` units away.
Vector3 AvEFogMeshGenerator::IntersectFloor(const engine::Ray& ray, float maxDistance) const {
  float distance = maxDistance;
  if (ray.direction.y != 0) {
    // From a height of 100 with a direction of -0.5 in y and no offset, the distance is 200. A ray
    // parallel to the floor keeps maxDistance, which avoids a division by zero.
    distance = std::clamp((-YValueOffset - ray.origin.y) / ray.direction.y, -maxDistance, maxDistance);
  }
  const Vector3 point = ray.origin + ray.direction * distance;
  return {point.x, -YValueOffset, point.z};
}

void AvEFogMeshGenerator::CalculateMeshMatrix(const engine::Camera* camera) {
  const engine::Camera* world = WorldCameraStore::Instance().Camera();
  if (!camera) camera = world;
  if (!camera || !m_fogObj) return;
  const float maxDistance = (world ? world : camera)->farClip;
  Vector3 low = IntersectFloor(camera->ViewportToRay({0.5f, 0.5f}), maxDistance);
  Vector3 high = low;
  for (const Vector2 corner : {Vector2(0, 0), Vector2(1, 0), Vector2(1, 1), Vector2(0, 1)}) {
    const Vector3 point = IntersectFloor(camera->ViewportToRay(corner), maxDistance);
    low = glm::min(low, point);
    high = glm::max(high, point);
  }
  // The position snaps to whole cells, so the plane can be half a cell off the center of the view. One extra cell
  // compensates for this.
  const auto cells = static_cast<float>(std::max(SubDivisions, 2));
  // At least 2 cells are assumed because of the division by cells - 1. With 3 cells, a view 100
  // units wide needs 150 and gets 256, the next power of two. The powers of two keep the cell
  // size, and with it the snapping grid, constant while the view changes a little.
  const float minSize = std::max(high.x - low.x, high.z - low.z) * cells / (cells - 1);
  const auto size = static_cast<float>(std::bit_ceil(static_cast<unsigned>(std::ceil(minSize)) + 1));
  const float cell = size / cells;
  const auto snappedCenter = [cell](float from, float to) { return std::nearbyint((from + to) / 2 / cell) * cell; };
  m_fogObj->SetPosition({snappedCenter(low.x, high.x), -YValueOffset, snappedCenter(low.z, high.z)});
  m_fogObj->SetLocalScale(Vector3(size));
}

void AvEFogMeshGenerator::OnLateUpdate() {
  // In a capture, following the world's camera would undo the placement made by UpdateMesh.
  if (renderState == AvERenderState::Normal) CalculateMeshMatrix();
}
