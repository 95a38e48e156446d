#pragma once

#include <string>
#include <vector>

#include "engine/anim/Curve.h"
#include "engine/assets/Asset.h"

// Layout and timing of a GachaModal with up to `Threshold` goods. Times are in seconds.
struct GachaUIAnimConfig {
  int Threshold = 0;
  int ItemsPerRow = 0;                                     // 0: a single row
  float EndPosOffsetY = 0;                                 // vertical position of the first row
  float ItemScale = 1, ItemSpacing = 0, ItemSpacingY = 0;  // spacings are for goods at scale 1
  float ItemMoveDur = 0;                                   // duration of a flight
  float ItemMoveDelay = 0;                                 // delay between the starts of two flights
  float ItemRevealStartScaleMult = 1;
  float ItemRevealStartDelay = 0, ItemRevealDelay = 0;
  engine::Curve ItemMotionCurve;

  static void describe(auto& type) {
    Fields<&GachaUIAnimConfig::Threshold, &GachaUIAnimConfig::ItemsPerRow, &GachaUIAnimConfig::EndPosOffsetY,
           &GachaUIAnimConfig::ItemScale, &GachaUIAnimConfig::ItemSpacing, &GachaUIAnimConfig::ItemSpacingY,
           &GachaUIAnimConfig::ItemMoveDur, &GachaUIAnimConfig::ItemMoveDelay,
           &GachaUIAnimConfig::ItemRevealStartScaleMult, &GachaUIAnimConfig::ItemRevealStartDelay,
           &GachaUIAnimConfig::ItemRevealDelay, &GachaUIAnimConfig::ItemMotionCurve>(type);
  }
};

struct GachaUIConfig : engine::Asset {
  // Layouts for goods from a chest, and for all other goods, by ascending threshold. The last layout also applies to
  // more goods than its threshold.
  std::vector<GachaUIAnimConfig> thresholds, thresholdsNonGacha;
  // Number of goods and size of the chest in GachaModal::OpenFake.
  int DebugItemCount = 1;
  std::string DebugBoxSize = "Small";

  static void describe(auto& type) {
    Fields<&GachaUIConfig::thresholds, &GachaUIConfig::thresholdsNonGacha, &GachaUIConfig::DebugItemCount,
           &GachaUIConfig::DebugBoxSize>(type);
  }
};
