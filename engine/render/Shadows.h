#pragma once

#include "engine/render/Camera.h"

namespace engine::render {

// Draws what stands between the sun and the place that the camera is about to see, as far as the quality settings say,
// so that shaders can tell what lies in the shade. Only cameras with perspective see shadows.
void DrawShadows(const Camera& camera);

}  // namespace engine::render
