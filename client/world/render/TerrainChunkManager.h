#pragma once

#include "client/kernel/Cog.h"

// Keeps the terrain around the camera.
class TerrainChunkManager : public WylCommon::Cog<TerrainChunkManager> {};
