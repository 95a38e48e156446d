/*
 * Layout sizes for the rally list's scroll area and tabs, each with a default.
 */
#pragma once

#include "engine/assets/Asset.h"

// How large the parts of the rally list are.
struct RallyListConfig : engine::Asset {
  int ScrollerViewWidth = 1304, ScrollViewHeight = 472;
  int TabWidth = 165, TabHeight = 48, TabFontSize = 25, TabMargin = 6;
  int TabBarWidth = 1304, TabBarOffsetFromTop = 100;

  static const RallyListConfig& Instance();

  static void describe(auto& type) {
    using Self = RallyListConfig;
    // A new size must be added here as well, or the type's description lacks it.
    Fields<&Self::ScrollerViewWidth, &Self::ScrollViewHeight, &Self::TabWidth, &Self::TabHeight, &Self::TabFontSize,
           &Self::TabMargin, &Self::TabBarWidth, &Self::TabBarOffsetFromTop>(type);
  }
};
