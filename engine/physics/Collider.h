#pragma once

#include <limits>
#include <optional>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace engine {

class Collider;

inline constexpr float kInfiniteLength = std::numeric_limits<float>::max();

struct RayHit {
  Ref<Collider> collider;
  Vector3 point{0}, normal{0};
  float distance = 0;
};

// Gives an object a shape that rays hit. It follows the object's position, rotation and scale immediately, and has no
// effect while it or its object is disabled.
class Collider : public Component {
 public:
  bool isTrigger = false;  // bodies pass through it; rays hit it like any other

  Bounds WorldBounds() const;
  // Returns where the ray enters from outside. Nothing if it starts inside.
  std::optional<RayHit> Hit(const Ray& ray, float maxLength = kInfiniteLength);

  static void describe(auto& type) { Fields<&Collider::isTrigger>(type); }

 protected:
  // Where a ray enters the shape, in the object's own space. `at` is a multiple of the ray's direction, which may have
  // any length.
  struct Entry {
    float at;
    Vector3 normal;
  };
  virtual Bounds LocalBounds() const = 0;
  virtual std::optional<Entry> FindEntry(const Ray& ray) = 0;
  void NotifyShapeChanged();

  void OnEnable() override;
  void OnDisable() override;

 private:
  friend class ColliderTree;
  int treeIndex_ = -1;  // -1: not in the tree
};

class BoxCollider : public Collider {
 public:
  const Vector3& Center() const { return box_.center; }
  const Vector3& Size() const { return box_.size; }
  void SetCenter(const Vector3& center);
  void SetSize(const Vector3& size);

  void Remember(InitialState& initialState) override;

  static void describe(auto& type) {
    type.prop("center", &BoxCollider::Center, &BoxCollider::SetCenter);
    type.prop("size", &BoxCollider::Size, &BoxCollider::SetSize);
  }

 protected:
  Bounds LocalBounds() const override { return box_; }
  std::optional<Entry> FindEntry(const Ray& ray) override;

 private:
  Bounds box_{Vector3(0), Vector3(1)};
};

class SphereCollider : public Collider {
 public:
  const Vector3& Center() const { return center_; }
  float Radius() const { return radius_; }
  void SetCenter(const Vector3& center);
  void SetRadius(float radius);

  static void describe(auto& type) {
    type.prop("center", &SphereCollider::Center, &SphereCollider::SetCenter);
    type.prop("radius", &SphereCollider::Radius, &SphereCollider::SetRadius);
  }

 protected:
  Bounds LocalBounds() const override { return {center_, Vector3(2 * radius_)}; }
  std::optional<Entry> FindEntry(const Ray& ray) override;

 private:
  Vector3 center_{0};
  float radius_ = 0.5f;
};

}  // namespace engine
