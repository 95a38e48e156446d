#pragma once

#include "engine/assets/Asset.h"

// The ring of buttons around what is chosen on the map.
struct RadialConfig : engine::Asset {
  float WorldOffsetZ = 0;  // a camera looks so far beside what it shows, which leaves room for the ring
  int MaxButtons = 5;

  static const RadialConfig& Instance();

  static void describe(auto& type) { Fields<&RadialConfig::WorldOffsetZ, &RadialConfig::MaxButtons>(type); }
};
