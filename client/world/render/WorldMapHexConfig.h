#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Class.h"

// How much woods, rocks and other objects that may be rotated vary from cell to cell.
struct WorldMapHexConfig : engine::Asset {
  float topperRotationVariance = 25;  // at most, each way, in degrees
  float minTopperHeightScale = 0.75f, maxTopperHeightScale = 1.5f;
  float jungTopperAFrequency = 0.5f, jungTopperBFrequency = 0.2f;  // of the first and the second template of a kind
  float jungTopperCFrequency = 0.3f;                               // of each further one

  static const WorldMapHexConfig& Instance();

  // Maps a number from 0 to 1 to the index of one of that many templates.
  std::size_t Choose(std::size_t templates, float share) const;

  static void describe(auto& type) {
    Fields<&WorldMapHexConfig::topperRotationVariance, &WorldMapHexConfig::minTopperHeightScale,
           &WorldMapHexConfig::maxTopperHeightScale, &WorldMapHexConfig::jungTopperAFrequency,
           &WorldMapHexConfig::jungTopperBFrequency, &WorldMapHexConfig::jungTopperCFrequency>(type);
  }
};
