#pragma once

#include "engine/assets/Asset.h"

// Sizes in the lists of battles, and the maximum age of their data.
struct BattleDetailsConfig : engine::Asset {
  int RallyElementHeight = 220, ElementHeight = 220;
  int ScrollerViewWidth = 1304, ScrollViewHeight = 472;
  int RefreshSeconds = 30;  // maximum age of an entity's record
  float TargetScale = 2;    // scale of the models in lists of battles and rallies
  float BaseCombatPromptTargetScale = 1.75f;

  static const BattleDetailsConfig& Instance();

  static void describe(auto& type) {
    using Self = BattleDetailsConfig;
    Fields<&Self::RallyElementHeight, &Self::ElementHeight, &Self::ScrollerViewWidth, &Self::ScrollViewHeight,
           &Self::RefreshSeconds, &Self::TargetScale, &Self::BaseCombatPromptTargetScale>(type);
  }
};
