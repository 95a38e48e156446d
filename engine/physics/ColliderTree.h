#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/core/Math.h"

struct btDbvt;
struct btDbvtNode;

namespace engine {

class Collider;

// All enabled colliders, sorted by position, so that a ray only tests those near it.
class ColliderTree {
 public:
  static ColliderTree& Instance();

  void Add(Collider& collider);
  void Remove(Collider& collider);
  void UpdateShape(Collider& collider);  // call after the shape has changed; ignores colliders outside the tree

  // Returns the colliders whose bounds the ray hits, in no particular order. Valid until the next call.
  const std::vector<Collider*>& FindAlongRay(const Ray& ray, float maxLength);
  // Returns the colliders whose bounds overlap `bounds`, in no particular order. Valid until the next call.
  const std::vector<Collider*>& FindOverlapping(const Bounds& bounds);

 private:
  struct Leaf {
    Collider* collider;
    btDbvtNode* node;
    std::uint32_t placementVersion;  // last known placement version of the collider's object
  };
  struct Stack;

  ColliderTree();
  ~ColliderTree();
  void UpdateMovedColliders();

  std::unique_ptr<btDbvt> tree_;
  std::unique_ptr<Stack> stack_;
  std::vector<Leaf> leaves_;
  std::vector<Collider*> found_;
};

}  // namespace engine
