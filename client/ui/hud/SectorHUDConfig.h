#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Math.h"

// The positions of the buttons at the lower right edge, beginning in the corner.
struct SectorHUDConfig : engine::Asset {
  engine::Vector3 Slot0{-64, -46, 0}, Slot1{-165, -46, 0}, Slot2{-275, -46, 0}, Slot3{-381, -46, 0};

  static const SectorHUDConfig& Instance();

  static void describe(auto& type) {
    Fields<&SectorHUDConfig::Slot0, &SectorHUDConfig::Slot1, &SectorHUDConfig::Slot2, &SectorHUDConfig::Slot3>(type);
  }
};
