#pragma once

#include <utility>
#include <vector>

#include "engine/render/BillboardMesh.h"
#include "engine/render/Renderer.h"

namespace engine {

// A line through points in the world that always faces the camera.
class LineRenderer : public Renderer {
 public:
  float startWidth = 0.1f, endWidth = 0.1f;
  Color startColor{1, 1, 1, 1}, endColor{1, 1, 1, 1};

  const std::vector<Vector3>& Positions() const { return positions_; }
  void SetPositions(std::vector<Vector3> positions) { positions_ = std::move(positions); }
  void Clear() { positions_.clear(); }

  Mesh* DrawnMesh() override;

  static void describe(auto& type) {
    type.prop("positions", &LineRenderer::Positions, &LineRenderer::SetPositions);
    Fields<&LineRenderer::startWidth, &LineRenderer::endWidth, &LineRenderer::startColor, &LineRenderer::endColor>(
        type);
  }

 private:
  std::vector<Vector3> positions_;
  BillboardMesh mesh_;
};

// Draws the path that its object took in the last seconds.
class TrailRenderer : public LineRenderer {
 public:
  float time = 1;  // seconds for which each part of the trail remains
  float minVertexDistance = 0.1f;

  void Clear();

  static void describe(auto& type) { Fields<&TrailRenderer::time, &TrailRenderer::minVertexDistance>(type); }

 protected:
  void OnLateUpdate() override;

 private:
  struct TrailPoint {
    Vector3 position;
    float age = 0;  // seconds
  };
  std::vector<TrailPoint> trail_;  // the latest first
};

}  // namespace engine
