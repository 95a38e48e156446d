#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/rules/goods/TimerBuffs.h"
#include "engine/core/Math.h"

namespace toolkit {
class Label;
}
struct CraftRecipe;

// Calculates how the local player's buffs change the time that something takes.
struct DurationBuffUtils : TimerBuffs {
  using TimerBuffs::GetDurationBuffInfo;
  static DurationBuffInfo GetDurationBuffInfo(std::string_view filterType, Inputs inputTypes, float duration);
  static DurationBuffInfo GetBuildDurationBuffInfoBuildingConfigId(std::string_view buildingConfigId);
  // `entityId`: a building of the home base.
  static DurationBuffInfo GetBuildDurationBuffInfoBuildingEntityId(std::string_view entityId);
  static DurationBuffInfo GetCraftDurationBuffInfo(std::string_view entityId, const CraftRecipe& recipe);
  // Returns `buffValue` if the filters name the item, otherwise 0.
  static float GetDurationBuffIfMatchesFilter(std::string_view itemId, float buffValue,
                                              const std::vector<std::string>& filters);
  static void DebugUnitTestGetRecipeDuration();  // checks a few recipes, and logs the results
};

struct DurationBuffViewUtils {
  // `textId`: a text with the placeholder "{duration}"; empty: the label shows only the duration.
  static void UpdateDurationLabel(toolkit::Label& label, const DurationBuffInfo& info, const engine::Color& color,
                                  std::string_view textId);
};
