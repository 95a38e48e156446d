#pragma once

#include "engine/assets/Asset.h"

// Settings for the ring of buttons around the selection on the map.
struct RadialConfig : engine::Asset {
  // Offset of the camera from the selection, which makes room for the ring. It must stay within the hex: at its corner,
  // the coordinates shown for the middle of the screen would flicker between three hexes.
  float WorldOffsetZ = 0;
  int MaxButtons = 5;

  static const RadialConfig& Instance();

  static void describe(auto& type) { Fields<&RadialConfig::WorldOffsetZ, &RadialConfig::MaxButtons>(type); }
};
