/*
 * Appends quads to parallel lists, in which the entries at one index belong to the same corner.
 */
#include "toolkit/core/Geometry.h"

namespace toolkit {

void Geometry::Clear() {
  vertices.clear();
  uvs.clear();
  uvs2.clear();
  colors.clear();
}

// Must list the corners in the same order as the vertices in AddQuad; otherwise pictures would
// appear turned or mirrored on their quads.
static void AddCorners(std::vector<Vector2>& to, const Vector4& at) {
  to.insert(to.end(), {Vector2(at.x, at.y), Vector2(at.x, at.w), Vector2(at.z, at.w), Vector2(at.z, at.y)});
}

void Geometry::AddQuad(const Vector4& rectangle, const Vector4& uv, const Color& color) {
  vertices.insert(vertices.end(), {Vector3(rectangle.x, rectangle.y, 0), Vector3(rectangle.x, rectangle.w, 0),
                                   Vector3(rectangle.z, rectangle.w, 0), Vector3(rectangle.z, rectangle.y, 0)});
  AddCorners(uvs, uv);
  colors.insert(colors.end(), 4, color);
}

void Geometry::AddSecondUv(const Vector4& uv) { AddCorners(uvs2, uv); }

}  // namespace toolkit
