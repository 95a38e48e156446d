#pragma once

#include <memory>
#include <optional>

#include "engine/physics/Collider.h"
#include "engine/physics/Surface.h"

namespace engine {

// Has the shape of a mesh, which rays hit only from outside. The shape is copied when the mesh is set: set it again
// after changing the mesh.
class MeshCollider : public Collider {
 public:
  MeshCollider();
  ~MeshCollider() override;

  const Held<Surface>& Mesh() const { return mesh_; }
  void SetMesh(Held<Surface> mesh);

  static void describe(auto& type) { type.prop("mesh", &MeshCollider::Mesh, &MeshCollider::SetMesh); }

 protected:
  Bounds LocalBounds() const override;
  std::optional<Entry> FindEntry(const Ray& ray) override;

 private:
  struct Shape;
  Held<Surface> mesh_;
  std::unique_ptr<Shape> shape_;  // null if the mesh has no triangles
};

}  // namespace engine
