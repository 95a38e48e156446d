#pragma once

#include "engine/render/Mesh.h"

namespace Rendering {

struct GraphicsUtils {
  // A flat ring on the ground around the origin, between the radius and that less the width. Null, and a log line, when
  // there is no such ring.
  static engine::Mesh* CreateRadialMesh(float radius, float width, int subdivisions, const engine::Color& colorInside,
                                        const engine::Color& colorOutside);
};

}  // namespace Rendering
