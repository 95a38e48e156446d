#pragma once

#include "engine/render/Keywords.h"
#include "engine/render/Property.h"

// What all shaders share.
namespace engine::render {

PropertyBlock& Globals();     // for inputs that neither the material nor its shader has a value for
PropertyBlock& ViewValues();  // like Globals, but for the camera that is drawing: its position, the time, its shadows
Keywords& GlobalKeywords();

}  // namespace engine::render
