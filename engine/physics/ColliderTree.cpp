/*
 * Keeps the world bounds of colliders in a Bullet bounding volume tree, and answers queries by
 * bounds alone, not by exact shape. A collider's treeIndex_ is its position in leaves_, which
 * links it to its tree node. Movement is not reported: each query first compares placement
 * versions and updates the leaves of moved objects. Both queries fill the same found_.
 */
#include "engine/physics/ColliderTree.h"

#include <BulletCollision/BroadphaseCollision/btDbvt.h>

#include <utility>

#include "engine/core/SetIfChanged.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ToBullet.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

btDbvtVolume VolumeOf(const Bounds& bounds) {
  return btDbvtVolume::FromMM(ToBullet(bounds.Min()), ToBullet(bounds.Max()));
}

struct Collecting : btDbvt::ICollide {
  explicit Collecting(std::vector<Collider*>& found) : found(found) {}
  // Bullet calls this for each leaf that passes the test; data is the collider pointer given to
  // insert.
  void Process(const btDbvtNode* leaf) { found.push_back(static_cast<Collider*>(leaf->data)); }
  std::vector<Collider*>& found;
};

}  // namespace

// Kept between ray queries, so that the memory of the node stack is reused.
struct ColliderTree::Stack {
  btNodeStack nodes;
};

ColliderTree::ColliderTree() : tree_(std::make_unique<btDbvt>()), stack_(std::make_unique<Stack>()) {}
ColliderTree::~ColliderTree() = default;

ColliderTree& ColliderTree::Instance() {
  static ColliderTree tree;
  return tree;
}

void ColliderTree::Add(Collider& collider) {
  collider.treeIndex_ = static_cast<int>(leaves_.size());
  btDbvtNode* node = tree_->insert(VolumeOf(collider.WorldBounds()), &collider);
  leaves_.push_back({&collider, node, collider.Owner().PlacementVersion()});
}

void ColliderTree::Remove(Collider& collider) {
  // The collider must be in the tree, as its index is used unchecked. The last leaf fills the gap,
  // and its collider gets the new index: removing 1 of four leaves moves leaf 3 to 1.
  Leaf& leaf = leaves_[std::exchange(collider.treeIndex_, -1)];
  tree_->remove(leaf.node);
  if (&leaf != &leaves_.back()) {
    leaf = leaves_.back();
    leaf.collider->treeIndex_ = static_cast<int>(&leaf - leaves_.data());
  }
  leaves_.pop_back();
}

void ColliderTree::UpdateShape(Collider& collider) {
  if (collider.treeIndex_ < 0) return;
  btDbvtVolume volume = VolumeOf(collider.WorldBounds());
  const float margin = volume.Lengths().length() / 8;  // so that small movements do not change the tree
  // Bullet changes nothing while the old volume contains the new one; otherwise it stores the new
  // one, enlarged by the margin. Queries can therefore return colliders slightly outside the range
  // asked for.
  tree_->update(leaves_[collider.treeIndex_].node, volume, margin);
}

void ColliderTree::UpdateMovedColliders() {
  for (Leaf& leaf : leaves_) {
    const std::uint32_t placementVersion = leaf.collider->Owner().PlacementVersion();
    if (SetIfChanged(leaf.placementVersion, placementVersion)) UpdateShape(*leaf.collider);
  }
}

const std::vector<Collider*>& ColliderTree::FindAlongRay(const Ray& ray, float maxLength) {
  UpdateMovedColliders();
  found_.clear();
  const btVector3 from = ToBullet(ray.origin);
  btVector3 inverse;
  unsigned signs[3];
  for (int axis = 0; axis < 3; ++axis) {
    const float speed = ray.direction[axis];
    // Stands in for the infinite inverse of an axis along which the ray does not move.
    inverse[axis] = speed == 0 ? BT_LARGE_FLOAT : 1 / speed;
    // Selects the bound that the ray meets first on this axis: 1, the maximum, when it moves in
    // the negative direction.
    signs[axis] = speed < 0;
  }
  Collecting collecting(found_);
  const btVector3 noMargin(0, 0, 0);
  // Bullet measures maxLength in multiples of ray.direction, so it is a distance only if the
  // direction has length 1.
  tree_->rayTestInternal(tree_->m_root, from, from, inverse, signs, maxLength, noMargin, noMargin, stack_->nodes,
                         collecting);
  return found_;
}

const std::vector<Collider*>& ColliderTree::FindOverlapping(const Bounds& bounds) {
  UpdateMovedColliders();
  found_.clear();
  Collecting collecting(found_);
  tree_->collideTV(tree_->m_root, VolumeOf(bounds), collecting);
  return found_;
}

}  // namespace engine
