#pragma once

#include <string_view>

#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"

// A duration as the player's buffs change it, in seconds.
struct DurationBuffInfo {
  float duration = 0;
};

struct DurationBuffUtils {
  // No buff changes it yet.
  static DurationBuffInfo GetBuildDurationBuffInfoBuildingConfigId(std::string_view buildingConfigId) {
    return {static_cast<float>(RulesFacade::Instance().GetBuildingConfig(buildingConfigId, false)->duration)};
  }
};
