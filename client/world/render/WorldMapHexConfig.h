#pragma once

#include <cstddef>

#include "engine/assets/Asset.h"
#include "engine/core/Class.h"

// How much woods, rocks and other rotatable objects vary between cells.
struct WorldMapHexConfig : engine::Asset {
  float topperRotationVariance = 25;  // maximum in either direction, in degrees
  float minTopperHeightScale = 0.75f, maxTopperHeightScale = 1.5f;
  float jungTopperAFrequency = 0.5f;  // for the first template of a kind
  float jungTopperBFrequency = 0.2f;  // for the second template of a kind
  float jungTopperCFrequency = 0.3f;  // for each further template

  static const WorldMapHexConfig& Instance();

  // Chooses one of `templates` templates by these frequencies, and returns its index. `randomFraction` is a random
  // number from 0 to 1.
  std::size_t Choose(std::size_t templates, float randomFraction) const;

  static void describe(auto& type) {
    Fields<&WorldMapHexConfig::topperRotationVariance, &WorldMapHexConfig::minTopperHeightScale,
           &WorldMapHexConfig::maxTopperHeightScale, &WorldMapHexConfig::jungTopperAFrequency,
           &WorldMapHexConfig::jungTopperBFrequency, &WorldMapHexConfig::jungTopperCFrequency>(type);
  }
};
