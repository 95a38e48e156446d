/*
 * Sorts leaves into ever smaller squares of the ground, so that whole groups can be accepted or
 * rejected with one test. AddNode passes a leaf down to the deepest fitting node and divides nodes
 * that get too full. Each frame, Render collects the leaves in view through GetLeaves and draws
 * them. Nodes don't own leaves, and the counters behind DebugReport are refreshed by these same
 * calls.
 */
#include "client/world/render/scenery/QuadTree.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/core/Find.h"
#include "engine/gui/DevGui.h"

using engine::Frustum;
using engine::Vector3;

namespace ClutterRendererUtils {

// ---- Leaves

QuadTree* QuadTree::ChildAt(const Vector3& position) const {
  if (!children_) return nullptr;
  return engine::FindIf(*children_, [&](const QuadTree& it) { return it.Bounds.Contains({position.x, position.z}); });
}

// Each node on the way down counts the leaf and widens its reach, as visibility tests on a parent
// must hold for everything below it. A leaf that lies in no child stays in this node.
void QuadTree::AddNode(QuadTreeLeaf& leaf) {
  ++total_;
  reach_ = std::max(reach_, leaf.Reach);
  if (QuadTree* child = ChildAt(leaf.Position)) return child->AddNode(leaf);
  leaves_.push_back(&leaf);
  // The depth limit ends the division when leaves share a position, which no division could
  // separate; they then gather in one node.
  if (!children_ && static_cast<int>(leaves_.size()) > MAX_LEAVES && RecursionLevel < MAX_RECURSION_LEVEL) Divide();
}

void QuadTree::Divide() {
  const float width = Bounds.width / 2, height = Bounds.height / 2;
  const auto quadrant = [&](float column, float row) {
    return QuadTree({Bounds.x + column * width, Bounds.y + row * height, width, height}, RecursionLevel + 1);
  };
  children_.reset(new std::array<QuadTree, 4>{quadrant(0, 0), quadrant(0, 1), quadrant(1, 0), quadrant(1, 1)});
  // The list is emptied before the loop because AddNode may put a leaf back into it.
  for (QuadTreeLeaf* leaf : std::exchange(leaves_, {})) {
    // AddNode counts the leaf again.
    --total_;
    AddNode(*leaf);
  }
}

// ---- Visibility

std::array<Vector3, 4> QuadTree::Corners() const {
  constexpr float kHeight = 1;  // height at which the corners are tested
  const float right = Bounds.x + Bounds.width, far = Bounds.y + Bounds.height;
  return {Vector3(Bounds.x, kHeight, Bounds.y), Vector3(right, kHeight, Bounds.y), Vector3(right, kHeight, far),
          Vector3(Bounds.x, kHeight, far)};
}

// Tests the corners against each plane, moved outward by `reach_`. With a reach of 150, a corner
// 100 behind a plane still counts as inside. If all corners are behind one plane, so is the whole
// node. A node outside near a frustum's corner can still pass as intersecting, which costs some
// drawing but loses no leaf.
EContainmentType QuadTree::FrustumTest(const Frustum& frustum) const {
  const std::array corners = Corners();
  bool isInside = true;
  for (const engine::Plane& plane : frustum.planes) {
    const auto cornersInside = std::ranges::count_if(
        corners, [&](const Vector3& corner) { return glm::dot(plane.normal, corner) + plane.distance > -reach_; });
    if (cornersInside == 0) return EContainmentType::Disjoint;
    isInside = isInside && cornersInside == 4;
  }
  return isInside ? EContainmentType::Contains : EContainmentType::Intersects;
}

void QuadTree::GetLeaves(std::vector<QuadTreeLeaf*>& leaves, const Frustum& frustum, bool bTestChildren) {
  checks_ = 0;
  if (total_ == 0) return;
  if (bTestChildren) {
    ++checks_;
    const EContainmentType type = FrustumTest(frustum);
    if (type == EContainmentType::Disjoint) return;
    // Below a node that is completely inside, everything is visible, so its children are taken
    // without tests.
    bTestChildren = type == EContainmentType::Intersects;
  }
  // Leaves held by this node are not tested one by one.
  leaves.insert(leaves.end(), leaves_.begin(), leaves_.end());
  if (!children_) return;
  for (QuadTree& child : *children_) {
    child.GetLeaves(leaves, frustum, bTestChildren);
    checks_ += child.checks_;
  }
}

Frustum QuadTree::FrustumOf(const engine::Camera& camera, float farClip) {
  Frustum frustum(camera);
  // Plane normals point inward, so a smaller distance moves the far plane toward the camera: from
  // 1000 to 50, it drops by 950.
  frustum.planes[Frustum::Far].distance -= camera.farClip - farClip;
  return frustum;
}

void QuadTree::Render(const engine::Camera& camera, float farClip,
                      std::span<const engine::Held<engine::Material>> materials, bool bTestChildren) {
  std::vector<QuadTreeLeaf*> leaves;
  GetLeaves(leaves, FrustumOf(camera, farClip), bTestChildren);
  visible_ = static_cast<int>(leaves.size());
  std::size_t next = 0;
  for (QuadTreeLeaf* leaf : leaves) {
    if (materials.empty()) return;
    // Counts down and wraps around: three materials are used in the order 2, 1, 0, 2.
    next = (next == 0 ? materials.size() : next) - 1;
    if (materials[next]) leaf->Render(*materials[next]);
  }
}

void QuadTree::DrawDebug(const Frustum& frustum, bool drawQuad) const {
  using engine::DevGui;
  constexpr engine::Color kColors[] = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};  // by EContainmentType
  const EContainmentType type = FrustumTest(frustum);
  const std::array corners = Corners();
  for (std::size_t i = 0; drawQuad && i < corners.size(); ++i) {
    DevGui::DrawLine(corners[i], corners[(i + 1) % corners.size()], kColors[static_cast<int>(type)]);
  }
  for (const QuadTreeLeaf* leaf : leaves_) {
    const Vector3 foot(leaf->Position.x, 0, leaf->Position.z);
    DevGui::DrawLine(foot, foot + Vector3(0, 0.25f, 0), {1, 1, 1});
  }
  if (!children_) return;
  // Edges are drawn further down only where the view cuts through a node, but leaves are marked
  // everywhere.
  for (const QuadTree& child : *children_) child.DrawDebug(frustum, drawQuad && type == EContainmentType::Intersects);
}

std::string QuadTree::DebugReport() const {
  return fmt::format("Total Leafs: {}\nContainment Checks: {}\nVisible Leafs: {}", total_, checks_, visible_);
}

}  // namespace ClutterRendererUtils
