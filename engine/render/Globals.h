#pragma once

#include "engine/render/Keywords.h"
#include "engine/render/Property.h"

// What all shaders share.
namespace engine::render {

PropertyBlock& Globals();  // for inputs that neither the material nor its shader has a value for
PropertyBlock& ViewValues();  // the same, but only while a camera draws: its place, the time, the shadows that it sees
Keywords& GlobalKeywords();

}  // namespace engine::render
