#pragma once

#include <string_view>

#include "client/rules/goods/TimerBuffs.h"
#include "engine/core/Math.h"

namespace toolkit {
class Label;
}
struct CraftRecipe;

// Like TimerBuffs, but with the buffs of the local player.
struct DurationBuffUtils : TimerBuffs {
  using TimerBuffs::GetDurationBuffInfo;
  static DurationBuffInfo GetDurationBuffInfo(std::string_view filterType, Inputs inputTypes, float duration);
  static DurationBuffInfo GetBuildDurationBuffInfoBuildingConfigId(std::string_view buildingConfigId);
  // `entityId`: a building of the home base.
  static DurationBuffInfo GetBuildDurationBuffInfoBuildingEntityId(std::string_view entityId);
  static DurationBuffInfo GetCraftDurationBuffInfo(std::string_view entityId, const CraftRecipe& recipe);
};

struct DurationBuffViewUtils {
  // `textId`: empty, or a text with the placeholder "{duration}".
  static void UpdateDurationLabel(toolkit::Label& label, const DurationBuffInfo& info, const engine::Color& color,
                                  std::string_view textId);
};
