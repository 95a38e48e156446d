#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "engine/physics/Collider.h"

namespace engine {

// What a mesh shows of itself to a collider.
class Surface {
 public:
  virtual ~Surface() = default;
  virtual std::span<const Vector3> Points() const = 0;
  virtual std::span<const std::uint32_t> Corners() const = 0;  // three a triangle, clockwise as seen from outside
};

// Has the form of a mesh, met from outside only. It takes the form when the mesh is set: set it again after a change.
class MeshCollider : public Collider {
 public:
  MeshCollider();
  ~MeshCollider() override;

  const Held<Surface>& Mesh() const { return mesh_; }
  void SetMesh(Held<Surface> mesh);

  static void describe(auto& type) { type.prop("mesh", &MeshCollider::Mesh, &MeshCollider::SetMesh); }

 protected:
  Bounds OwnBounds() const override;
  std::optional<Entry> Enter(const Ray& ray) override;

 private:
  struct Form;
  Held<Surface> mesh_;
  std::unique_ptr<Form> form_;  // null when the mesh has no triangles
};

}  // namespace engine
