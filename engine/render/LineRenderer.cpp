/*
 * Builds a ribbon from the points of a line each time its mesh is requested. A trail supplies
 * these points itself: every late update ages them, drops the expired ones from the back and
 * replaces the positions of the line.
 */
#include "engine/render/LineRenderer.h"

#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

namespace engine {

Mesh* LineRenderer::DrawnMesh() {
  if (positions_.size() < 2) return nullptr;
  const Matrix toLocal = Owner().WorldToLocal();
  const auto segmentCount = static_cast<float>(positions_.size() - 1);
  mesh_.Begin();
  for (std::size_t i = 0; i + 1 < positions_.size(); ++i) {
    // With 5 points, segment 1 runs from 0.25 to 0.5. Neighbors share the value at their joint, so
    // width and color have no jumps.
    const float from = static_cast<float>(i) / segmentCount;
    const float to = static_cast<float>(i + 1) / segmentCount;
    mesh_.AddRibbon(Vector3(toLocal * Vector4(positions_[i], 1)), Vector3(toLocal * Vector4(positions_[i + 1], 1)),
                    glm::mix(startWidth, endWidth, from), glm::mix(startWidth, endWidth, to),
                    Lerp(startColor, endColor, from), Lerp(startColor, endColor, to));
  }
  return mesh_.End();
}

void TrailRenderer::Clear() {
  trail_.clear();
  LineRenderer::Clear();
}

void TrailRenderer::OnLateUpdate() {
  for (TrailPoint& point : trail_) point.age += engine::time::FrameTime();
  while (!trail_.empty() && trail_.back().age > time) trail_.pop_back();
  const Vector3 position = Owner().Position();
  if (trail_.empty() || glm::distance(trail_.front().position, position) >= minVertexDistance) {
    trail_.insert(trail_.begin(), {position});
  }
  std::vector<Vector3> positions;
  positions.reserve(trail_.size() + 1);
  // The current position leads, so the ribbon reaches the object even when it has moved less than
  // minVertexDistance.
  positions.push_back(position);
  for (const TrailPoint& point : trail_) positions.push_back(point.position);
  SetPositions(std::move(positions));
}

REGISTER_CLASS(LineRenderer, Renderer);
REGISTER_CLASS(TrailRenderer, LineRenderer);

}  // namespace engine
