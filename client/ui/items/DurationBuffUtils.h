#pragma once

#include <initializer_list>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/rewards/Buff.h"
#include "engine/core/Math.h"

namespace toolkit {
class Label;
}
struct CraftRecipe;

// The first thing that a buff named, of those that a duration was asked for.
struct DurationBuffMatchInfo {
  std::string itemId;
  std::string buffId;
};

// What buffs make of a duration.
struct DurationBuffInfo {
  float duration = 0;                         // in seconds
  float buffPercent = 0;                      // -0.2: a fifth shorter
  std::map<std::string, float> buffsApplied;  // what each added, in percent
  std::vector<DurationBuffMatchInfo> matches;

  // Whether they look the same to the player.
  bool IsEqual(const DurationBuffInfo& other) const;
};

// How the buffs of this device's player change the time that something takes. At least a twentieth of it is left.
struct DurationBuffUtils {
  using Inputs = std::initializer_list<std::string_view>;

  // For a kind of timer, and the names by which buffs may mean it.
  static DurationBuffInfo GetDurationBuffInfo(std::string_view filterType, Inputs inputTypes, float duration);
  // The same with the buffs of any player. Those that are for no timer do not count.
  static DurationBuffInfo GetDurationBuffInfo(const Hux::Zentro::BuffList& buffs, std::string_view filterType,
                                              Inputs inputTypes, float duration);
  static DurationBuffInfo GetBuildDurationBuffInfoBuildingConfigId(std::string_view buildingConfigId);
  // Of a building of the home base.
  static DurationBuffInfo GetBuildDurationBuffInfoBuildingEntityId(std::string_view entityId);
  static DurationBuffInfo GetCraftDurationBuffInfo(std::string_view entityId, const CraftRecipe& recipe);
};

struct DurationBuffViewUtils {
  // `textId` may name a text with a place "{duration}".
  static void UpdateDurationLabel(toolkit::Label& label, const DurationBuffInfo& info, const engine::Color& color,
                                  std::string_view textId);
};
