/*
 * Copies a mesh into a Bullet triangle tree and finds where a ray first enters it. SetMesh builds
 * a new Shape and then announces the change; LocalBounds and FindEntry read only that copy, never
 * the mesh. FindEntry shortens the ray to a segment around the bounds, and NearestFace picks the
 * hit on it.
 */
#include "engine/physics/MeshCollider.h"

#include <BulletCollision/CollisionShapes/btBvhTriangleMeshShape.h>
#include <BulletCollision/CollisionShapes/btTriangleIndexVertexArray.h>
#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

#include <algorithm>
#include <vector>

#include "engine/physics/ToBullet.h"

namespace engine {

REGISTER_CLASS(MeshCollider, Collider);

namespace {

// The nearest front face between two points.
struct NearestFace : btTriangleRaycastCallback {
  NearestFace(const btVector3& from, const btVector3& to) : btTriangleRaycastCallback(from, to, kF_FilterBackfaces) {}
  // Bullet takes the returned fraction as its new limit, so later calls come only for nearer faces
  // and the last one wins.
  btScalar reportHit(const btVector3& faceNormal, btScalar fraction, int, int) override {
    normal = FromBullet(faceNormal);
    found = true;
    return fraction;
  }
  Vector3 normal{0};
  bool found = false;
};

}  // namespace

struct MeshCollider::Shape {
  // Bullet keeps pointers into `points` and `indices` instead of copying them, so both are filled
  // first and must not change afterwards. BoundsOf checks the indices before Bullet reads them.
  // There must be at least one index.
  explicit Shape(const Surface& surface)
      : points(surface.Points().begin(), surface.Points().end()),
        indices(surface.Indices().begin(), surface.Indices().end()),
        bounds(BoundsOf(points, indices)),
        triangles(static_cast<int>(indices.size() / 3), indices.data(), 3 * sizeof(int),
                  static_cast<int>(points.size()), &points.front().x, sizeof(Vector3)),
        tree(&triangles, /*useQuantizedAabbCompression=*/true) {}

  // Throws if a corner's index is invalid.
  static Bounds BoundsOf(const std::vector<Vector3>& points, const std::vector<int>& indices) {
    Bounds bounds{points.at(indices.front()), Vector3(0)};
    for (const int index : indices) bounds.Include(points.at(index));
    return bounds;
  }

  std::vector<Vector3> points;
  std::vector<int> indices;
  Bounds bounds;
  btTriangleIndexVertexArray triangles;
  btBvhTriangleMeshShape tree;
};

MeshCollider::MeshCollider() = default;
MeshCollider::~MeshCollider() = default;

void MeshCollider::SetMesh(Held<Surface> mesh) {
  mesh_ = std::move(mesh);
  const bool hasShape = mesh_ && mesh_->Indices().size() >= 3;
  shape_ = hasShape ? std::make_unique<Shape>(*mesh_) : nullptr;
  NotifyShapeChanged();
}

Bounds MeshCollider::LocalBounds() const { return shape_ ? shape_->bounds : Bounds(); }

std::optional<Collider::Entry> MeshCollider::FindEntry(const Ray& ray) {
  if (!shape_) return {};
  // Tests only the part of the ray near the mesh: an endless one would be too imprecise.
  const Vector3 toCenter = shape_->bounds.center - ray.origin;
  const float speed = glm::length(ray.direction);
  const float reach = glm::length(shape_->bounds.size) / 2 + 1e-3f;
  // Parameters count in lengths of the direction. From y = 100 along (0, -2, 0) to a center at y =
  // 0, this is 200 / 4 = 50, and a reach of 1 gives a segment from 49.5 to 50.5.
  const float nearest = glm::dot(toCenter, ray.direction) / (speed * speed);
  const float start = std::max(nearest - reach / speed, 0.0f);
  const float end = nearest + reach / speed;
  // Both ends are clamped or negative here if the mesh lies wholly behind the origin.
  if (end <= start) return {};
  const btVector3 from = ToBullet(ray.At(start));
  const btVector3 to = ToBullet(ray.At(end));
  NearestFace face(from, to);
  shape_->tree.performRaycast(&face, from, to);
  if (!face.found) return {};
  return Entry{start + (end - start) * face.m_hitFraction, face.normal};
}

}  // namespace engine
