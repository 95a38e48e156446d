#pragma once

#include <cstdint>
#include <vector>

#include "engine/render/Mesh.h"

namespace engine {

// A mesh of squares and ribbons that always face the camera, for the shader "Particles". To change it, call Begin and
// add all of its parts again.
class BillboardMesh {
 public:
  void Begin();
  void AddSquare(const Vector3& center, float size, float degrees, const Color& color);
  // Adds one segment of a ribbon. Ribbons have no end caps.
  void AddRibbon(const Vector3& from, const Vector3& to, float fromWidth, float toWidth, const Color& fromColor,
                 const Color& toColor);
  Mesh* End();  // returns the finished mesh; null if it is empty

 private:
  void AddCorner(const Vector3& position, const Vector3& direction, Vector2 offset, Vector2 uv, const Color& color);

  std::vector<Vector3> positions_, directions_;
  std::vector<Vector2> offsets_, uv_;
  std::vector<Color> colors_;
  std::vector<std::uint32_t> indices_;
  float boundsMargin_ = 0;  // maximum distance between a corner and its center, by which the bounds grow
  Held<Mesh> mesh_;
};

}  // namespace engine
