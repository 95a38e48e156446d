#pragma once

#include "engine/render/Camera.h"
#include "engine/render/Material.h"

namespace engine::render {

// Has the camera draw all that is opaque with one shader in place of its own, which gets the values of each material. What
// one can see through goes along only with a shader that blends, too. For who looks into a picture; null ends it.
void Replace(const Camera& camera, Shader* shader);

Held<Material> ReplacementOf(const Camera& camera);  // for drawing; null: nothing is replaced

}  // namespace engine::render
