#pragma once

#include <vector>

#include "engine/core/Math.h"

namespace toolkit {

using engine::Color;
using engine::Vector2;
using engine::Vector3;
using engine::Vector4;

// What a widget draws: quads in its own space, each with four corners, clockwise from the bottom left.
struct Geometry {
  std::vector<Vector3> vertices;
  std::vector<Vector2> uvs;
  std::vector<Vector2> uvs2;  // only for widgets with a second picture
  std::vector<Color> colors;

  bool IsEmpty() const { return vertices.empty(); }
  void Clear();
  // Rectangles are left, bottom, right, top.
  void AddQuad(const Vector4& rectangle, const Vector4& uv, const Color& color);
  void AddSecondUv(const Vector4& uv);
};

}  // namespace toolkit
