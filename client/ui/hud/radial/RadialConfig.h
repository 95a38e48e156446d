#pragma once

#include "engine/assets/Asset.h"

// Settings for the ring of buttons around the selection on the map.
struct RadialConfig : engine::Asset {
  float WorldOffsetZ = 0;  // offset of the camera from the selection, which makes room for the ring
  int MaxButtons = 5;

  static const RadialConfig& Instance();

  static void describe(auto& type) { Fields<&RadialConfig::WorldOffsetZ, &RadialConfig::MaxButtons>(type); }
};
