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

// Describes a value that the backend counts for each player.
struct StatObject {
  std::string Id;
  std::string Name;                 // display name; empty: screens use their own text
  std::string DataType;             // "float", "string" or "json"; anything else is "integer"
  std::int32_t ResetInterval = 0;   // seconds between resets; 0: never
  std::int32_t ResetStartDate = 0;  // first reset, in the player's time zone
  engine::Json DefaultValue;
  std::string GoTo;             // link to where the player can increase it
  std::string FeatureKill;      // the feature that the stat belongs to; "" if none
  std::int32_t UIPriority = 0;  // position in lists
  bool AllianceSort = false;    // the members of an alliance can be sorted by it
  // IDs of the stat's leaderboards in these services; empty: none.
  std::string GameCenterLeaderboardId, GooglePlayLeaderboardId;

  StatObject() = default;
  explicit StatObject(const engine::Json& table);
  // T is std::int32_t, float, std::string, or engine::Json for a table. Throws if the stat has another type.
  template <class T>
  T GetDefaultValue() const;
};

// The ids of an achievement in the device's game services; empty: none. Copies of an achievement have no ids, so that
// they are never reported.
struct PlatformAchievementIds {
  std::string GameCenterAchievementId, GooglePlayAchievementId;

  PlatformAchievementIds() = default;
  PlatformAchievementIds(const PlatformAchievementIds&) {}
  PlatformAchievementIds(PlatformAchievementIds&&) = default;
  PlatformAchievementIds& operator=(const PlatformAchievementIds&) = default;
  PlatformAchievementIds& operator=(PlatformAchievementIds&&) = default;
};

// A goal that is reached when a stat is at least `Threshold`.
struct AchievementObject : PlatformAchievementIds {
  static constexpr std::int32_t kNoLimit = -1;
  static constexpr std::int32_t kNever = std::numeric_limits<std::int32_t>::max();

  std::string Id, Name, Title;  // `Title` is a text id; if it is empty, screens show the stat's name
  std::string StatId;
  std::string Requires;  // id of the achievement that must be claimed first
  double Progress = -1;  // percentage when the daily goals were last listed; -1: not listed yet
  double Threshold = 0;
  std::int32_t MinValue = 0;  // stat value at which the displayed progress begins
  std::vector<RedeemerItem> Prizes;
  std::string Faction;  // empty: for both factions
  std::string Image, Icon;
  bool Optional = false;
  std::int32_t OptionalAt = kNever;  // commons level from which the goal is optional, even if `Optional` is false
  std::int32_t PlayerLevelMin = kNoLimit, PlayerLevelMax = kNoLimit;
  std::int32_t StrongholdLevelMin = kNoLimit, StrongholdLevelMax = kNoLimit;

  AchievementObject() = default;
  explicit AchievementObject(const engine::Json& table);
  void UpdateProgress(double progress) { Progress = progress; }
};

using StatObjectDict = std::map<std::string, StatObject, std::less<>>;
using AchievementObjectDict = std::map<std::string, AchievementObject, std::less<>>;

}  // namespace Hux::Zentro
