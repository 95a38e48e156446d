#pragma once

#include "engine/render/Camera.h"

namespace engine::render {

// Whether the camera shows shadows: it needs perspective, and the sun and the quality settings must allow them.
bool HasShadows(const Camera& camera);

// Draws the shadow maps for what the camera is about to see. Static objects are drawn again only if they have changed,
// the sun has turned or the view has moved too far.
void DrawShadows(const Camera& camera);

}  // namespace engine::render
