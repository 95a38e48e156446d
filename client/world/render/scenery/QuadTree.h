#pragma once

#include <array>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/render/Camera.h"
#include "engine/render/Frustum.h"
#include "engine/render/Material.h"

// Finds what a camera sees of many things on the ground, without a look at each.
namespace ClutterRendererUtils {

enum class EContainmentType { Disjoint, Contains, Intersects };

struct QuadTreeLeaf {
  explicit QuadTreeLeaf(const engine::Vector3& position, float reach = 0) : Position(position), Reach(reach) {}
  virtual ~QuadTreeLeaf() = default;
  virtual void Render(engine::Material& /*material*/) {}  // in this frame

  engine::Vector3 Position;
  float Reach;  // how far it goes beyond that
};

class QuadTree {
 public:
  static constexpr int MAX_LEAVES = 1;           // of a node, before it is divided
  static constexpr int MAX_RECURSION_LEVEL = 6;  // nodes so deep hold any number

  explicit QuadTree(const engine::Rect& bounds, int recursionLevel = 0)
      : Bounds(bounds), RecursionLevel(recursionLevel) {}

  const engine::Rect Bounds;  // of the ground: its y is the world's z
  const int RecursionLevel;

  void AddNode(
      QuadTreeLeaf& leaf);  // which outlives the tree; one that lies outside stays with the nearest node around
  void GetLeaves(std::vector<QuadTreeLeaf*>& leaves, const engine::Frustum& seen, bool bTestChildren);
  // Draws what the camera sees up to that distance, with one material after the other, the last one first.
  void Render(const engine::Camera& camera, float farClip, std::span<const engine::Held<engine::Material>> materials,
              bool bTestChildren);
  static engine::Frustum SeenBy(const engine::Camera& camera, float farClip);

  // For developers, while DevGui draws: the edges of nodes in red where the camera sees nothing of them, in green where
  // it sees all, else in blue; and a mark for each leaf.
  void DrawDebug(const engine::Frustum& seen, bool drawQuad) const;
  std::string DebugReport() const;

 private:
  std::array<engine::Vector3, 4> Corners() const;
  EContainmentType FrustumTest(const engine::Frustum& seen) const;
  QuadTree* ChildAt(const engine::Vector3& place) const;
  void Divide();

  std::unique_ptr<std::array<QuadTree, 4>> children_;
  std::vector<QuadTreeLeaf*> leaves_;
  float reach_ = 0;                           // the longest of the leaves below it
  int total_ = 0, visible_ = 0, checks_ = 0;  // leaves below it, and what the last picture took
};

}  // namespace ClutterRendererUtils
