#include "engine/render/LineRenderer.h"

#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

namespace engine {

Mesh* LineRenderer::DrawnMesh() {
  if (positions_.size() < 2) return nullptr;
  const Matrix toLocal = Owner().WorldToLocal();
  const auto last = static_cast<float>(positions_.size() - 1);
  mesh_.Begin();
  for (std::size_t i = 0; i + 1 < positions_.size(); ++i) {
    const float from = static_cast<float>(i) / last;
    const float to = static_cast<float>(i + 1) / last;
    mesh_.AddRibbon(Vector3(toLocal * Vector4(positions_[i], 1)), Vector3(toLocal * Vector4(positions_[i + 1], 1)),
                    glm::mix(startWidth, endWidth, from), glm::mix(startWidth, endWidth, to),
                    Lerp(startColor, endColor, from), Lerp(startColor, endColor, to));
  }
  return mesh_.End();
}

void TrailRenderer::Clear() {
  steps_.clear();
  LineRenderer::Clear();
}

void TrailRenderer::OnLateUpdate() {
  for (Step& step : steps_) step.age += engine::time::FrameTime();
  while (!steps_.empty() && steps_.back().age > time) steps_.pop_back();
  const Vector3 position = Owner().Position();
  if (steps_.empty() || glm::distance(steps_.front().place, position) >= minVertexDistance) {
    steps_.insert(steps_.begin(), {position});
  }
  std::vector<Vector3> positions = Positions();
  positions.assign(1, position);
  for (const Step& step : steps_) positions.push_back(step.place);
  SetPositions(std::move(positions));
}

REGISTER_CLASS(LineRenderer, Renderer);
REGISTER_CLASS(TrailRenderer, LineRenderer);

}  // namespace engine
