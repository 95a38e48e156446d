#pragma once

#include <cstdint>
#include <functional>
#include <limits>
#include <map>
#include <string>
#include <vector>

#include "client/sdk/goods/RedeemerItem.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

// Something that the backend counts of players.
struct StatObject {
  std::string Id;
  std::string Name;                // empty: screens have a text for it
  std::string DataType;            // "float", "string" or "json"; anything else is "integer"
  std::int32_t ResetInterval = 0;  // after so many seconds it begins anew; 0: never
  std::int32_t ResetStartDate = 0;  // the first time, by the player's own clock
  engine::Json DefaultValue;
  std::string GoTo;                // the way to where it rises
  std::string FeatureKill;         // the feature that it belongs to; "" for none
  std::int32_t UIPriority = 0;     // its place in lists
  bool AllianceSort = false;       // the members of an alliance can be sorted by it

  StatObject() = default;
  explicit StatObject(const engine::Json& table);
};

// A goal, which so much of a stat reaches.
struct AchievementObject {
  static constexpr std::int32_t kNoLimit = -1;
  static constexpr std::int32_t kNever = std::numeric_limits<std::int32_t>::max();

  std::string Id, Name, Title;  // without a title, screens have one for the stat
  std::string StatId;
  std::string Requires;  // another one that has to be claimed before
  double Threshold = 0;
  std::int32_t MinValue = 0;  // of the stat: what players see begins there
  std::vector<RedeemerItem> Prizes;
  std::string Faction;  // whose it is; empty: everybody's
  std::string Image, Icon;
  bool Optional = false;
  std::int32_t OptionalAt = kNever;  // and from this level of the commons on
  std::int32_t PlayerLevelMin = kNoLimit, PlayerLevelMax = kNoLimit;
  std::int32_t StrongholdLevelMin = kNoLimit, StrongholdLevelMax = kNoLimit;

  AchievementObject() = default;
  explicit AchievementObject(const engine::Json& table);
};

using StatObjectDict = std::map<std::string, StatObject, std::less<>>;
using AchievementObjectDict = std::map<std::string, AchievementObject, std::less<>>;

}  // namespace Hux::Zentro
