#pragma once

#include "engine/render/Camera.h"
#include "engine/render/Material.h"

namespace engine::render {

// Makes the camera draw all opaque objects with this shader, using the values of their own materials. Transparent
// objects are left out, unless the shader blends, too. This is for tools that analyze the picture. Null restores normal
// drawing.
void SetReplacementShader(const Camera& camera, Shader* shader);

Held<Material> ReplacementMaterial(const Camera& camera);  // null if the camera draws normally

}  // namespace engine::render
