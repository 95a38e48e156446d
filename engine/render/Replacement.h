#pragma once

#include "engine/render/Camera.h"
#include "engine/render/Material.h"

namespace engine::render {

// Makes the camera draw everything opaque with one shader instead of its own, which gets the values of each material.
// Transparent objects are drawn only if the shader blends, too. For tools that analyze the picture. Null restores
// normal drawing.
void Replace(const Camera& camera, Shader* shader);

Held<Material> ReplacementOf(const Camera& camera);  // for drawing; null: nothing is replaced

}  // namespace engine::render
