#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/core/Math.h"

struct btDbvt;
struct btDbvtNode;

namespace engine {

class Collider;

// The colliders that are switched on, sorted by where they are, so that a ray looks only at those near it.
class ColliderTree {
 public:
  static ColliderTree& Instance();

  void Add(Collider& collider);
  void Remove(Collider& collider);
  void Reform(Collider& collider);  // its form is another; nothing when it is not in the tree

  // Those whose bounds the ray meets, in no order. Lasts to the next call.
  const std::vector<Collider*>& Along(const Ray& ray, float maxLength);
  const std::vector<Collider*>& Within(const Bounds& bounds);  // the same for those whose bounds these meet

 private:
  struct Leaf {
    Collider* collider;
    btDbvtNode* node;
    std::uint32_t placement;  // the version of its object's placement that the tree knows
  };
  struct Stack;

  ColliderTree();
  ~ColliderTree();
  void FollowObjects();

  std::unique_ptr<btDbvt> tree_;
  std::unique_ptr<Stack> stack_;
  std::vector<Leaf> leaves_;
  std::vector<Collider*> found_;
};

}  // namespace engine
