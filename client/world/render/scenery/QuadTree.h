#pragma once

#include <array>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/render/Camera.h"
#include "engine/render/Frustum.h"
#include "engine/render/Material.h"

// Finds which of many objects on the ground a camera sees, without testing each of them.
namespace ClutterRendererUtils {

enum class EContainmentType { Disjoint, Contains, Intersects };

struct QuadTreeLeaf {
  explicit QuadTreeLeaf(const engine::Vector3& position, float reach = 0) : Position(position), Reach(reach) {}
  virtual ~QuadTreeLeaf() = default;
  virtual void Render(engine::Material& /*material*/) {}  // called in each frame in which the leaf is visible

  engine::Vector3 Position;
  float Reach;  // how far it extends around its position
};

class QuadTree {
 public:
  static constexpr int MAX_LEAVES = 1;           // a node with more leaves is divided
  static constexpr int MAX_RECURSION_LEVEL = 6;  // nodes at this depth are not divided

  explicit QuadTree(const engine::Rect& bounds, int recursionLevel = 0)
      : Bounds(bounds), RecursionLevel(recursionLevel) {}

  const engine::Rect Bounds;  // on the ground: its y is the world's z
  const int RecursionLevel;

  void AddNode(QuadTreeLeaf& leaf);  // `leaf` must outlive the tree, and may be outside of its bounds
  void GetLeaves(std::vector<QuadTreeLeaf*>& leaves, const engine::Frustum& frustum, bool bTestChildren);
  // Draws all leaves that the camera sees up to the distance `farClip`. They use the materials in turn, starting with
  // the last one.
  void Render(const engine::Camera& camera, float farClip, std::span<const engine::Held<engine::Material>> materials,
              bool bTestChildren);
  static engine::Frustum FrustumOf(const engine::Camera& camera, float farClip);

  // Shows developers the edges of nodes: red if outside of the camera's view, green if completely inside, otherwise
  // blue. Also marks each leaf. Call it while DevGui draws.
  void DrawDebug(const engine::Frustum& frustum, bool drawQuad) const;
  std::string DebugReport() const;

 private:
  std::array<engine::Vector3, 4> Corners() const;
  EContainmentType FrustumTest(const engine::Frustum& frustum) const;
  QuadTree* ChildAt(const engine::Vector3& position) const;
  void Divide();

  std::unique_ptr<std::array<QuadTree, 4>> children_;
  std::vector<QuadTreeLeaf*> leaves_;
  float reach_ = 0;  // maximum Reach of the leaves below this node
  int total_ = 0;    // number of leaves below this node
  int visible_ = 0;  // number of leaves that the last Render drew
  int checks_ = 0;   // number of nodes that the last Render tested
};

}  // namespace ClutterRendererUtils
