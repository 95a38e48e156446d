#pragma once

#include "engine/assets/Asset.h"

// How large the parts of lists of battles are, and how fresh what they show.
struct BattleDetailsConfig : engine::Asset {
  int RallyElementHeight = 220, ElementHeight = 220;
  int ScrollerViewWidth = 1304, ScrollViewHeight = 472;
  int RefreshSeconds = 30;  // so old an army's record may be
  float TargetScale = 2;    // of the models in lists of battles and rallies
  float BaseCombatPromptTargetScale = 1.75f;

  static const BattleDetailsConfig& Instance();

  static void describe(auto& type) {
    using Self = BattleDetailsConfig;
    Fields<&Self::RallyElementHeight, &Self::ElementHeight, &Self::ScrollerViewWidth, &Self::ScrollViewHeight,
           &Self::RefreshSeconds, &Self::TargetScale, &Self::BaseCombatPromptTargetScale>(type);
  }
};
