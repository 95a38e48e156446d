#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Math.h"

// Look of the base defense screen.
struct BaseDefenseConfig : engine::Asset {
  int GateHealthBarWidth = 500, GateHealthChunkPadding = 4;
  engine::Color FullHealthChunkColor, EmptyHealthChunkColor, CriticalHealthChunkColor;
  engine::Vector3 TurretModelOffset{0}, TurretModelRotation{0}, TurretModelScale{1};  // relative to the turret's widget

  static const BaseDefenseConfig& Instance();
  // Returns the width of one chunk of the gate's health bar, which has one chunk per health point. If the result is
  // below 1, the chunks do not fit.
  int ChunkSize(int maxHealth) const;

  static void describe(auto& type) {
    using Self = BaseDefenseConfig;
    Fields<&Self::GateHealthBarWidth, &Self::GateHealthChunkPadding, &Self::FullHealthChunkColor,
           &Self::EmptyHealthChunkColor, &Self::CriticalHealthChunkColor, &Self::TurretModelOffset,
           &Self::TurretModelRotation, &Self::TurretModelScale>(type);
  }
};
