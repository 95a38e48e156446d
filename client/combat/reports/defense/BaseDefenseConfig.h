#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Math.h"

// How the screen looks on which the player sees the defence of his base.
struct BaseDefenseConfig : engine::Asset {
  int GateHealthBarWidth = 500, GateHealthChunkPadding = 4;
  engine::Color FullHealthChunkColor, EmptyHealthChunkColor, CriticalHealthChunkColor;

  static const BaseDefenseConfig& Instance();
  int ChunkSize(int maxHealth) const;  // of the bar, which has one for each point; below 1 there is no room for them

  static void describe(auto& type) {
    using Self = BaseDefenseConfig;
    Fields<&Self::GateHealthBarWidth, &Self::GateHealthChunkPadding, &Self::FullHealthChunkColor,
           &Self::EmptyHealthChunkColor, &Self::CriticalHealthChunkColor>(type);
  }
};
