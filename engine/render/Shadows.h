#pragma once

#include "engine/render/Camera.h"

namespace engine::render {

// Whether the camera sees shadows: only those with perspective do, as far as the sun and the quality settings say.
bool HasShadows(const Camera& camera);

// Draws what stands between the sun and the place that the camera is about to see, so that shaders can tell what lies in
// the shade. What stands still is drawn anew only when it has changed, the sun has turned or the view has moved on.
void DrawShadows(const Camera& camera);

}  // namespace engine::render
