/*
 * Derives the six planes by adding each of the first three matrix rows to the fourth, or
 * subtracting it, then normalizes them for distance tests.
 */
#include "engine/render/Frustum.h"

#include "engine/render/Camera.h"

namespace engine {

Frustum::Frustum(const Camera& camera) {
  const Matrix rows = glm::transpose(camera.Projection() * camera.WorldToCamera());
  for (int i = 0; i < 6; ++i) {
    const Vector4 plane = i % 2 ? rows[3] - rows[i / 2] : rows[3] + rows[i / 2];
    const float length = std::max(glm::length(Vector3(plane)), 1e-20f);
    planes[i] = {Vector3(plane) / length, plane.w / length};
  }
}

}  // namespace engine
