#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/region/data/LocalClaimableData.h"
#include "client/sdk/goods/RedeemerItem.h"

struct DailyBonus;
namespace Hux::Zentro {
struct AchievementObject;
struct StatObject;
}  // namespace Hux::Zentro

// The player's daily goals and bonuses.
struct StatUtils {
  using Claimables = std::vector<LocalClaimableData>;
  static constexpr std::string_view ALL_COMPLETE = "dac";  // the stat that counts the day's other goals

  static Claimables GetDailyObjectives();  // sorted
  static Claimables GetDailyBonuses();
  static void SortClaimableList(Claimables& list);  // what can be claimed comes first
  static std::int32_t GetNumClaimableDailies(const Claimables& list);

  // ---- The player's progress
  // Returns the value of a stat. If it is a string, returns 0, and stores the string in `text`.
  static double GetStatValue(std::string_view statId, std::string* text = nullptr);
  static bool IsClaimed(std::string_view id);                // whether the goal with this id is claimed
  static float GetAchievementProgress(std::string_view id);  // in percent; can exceed 100

  // ---- Details of a goal or bonus
  static const Hux::Zentro::AchievementObject* GetGoal(std::string_view id);  // null if unknown
  static const DailyBonus* GetBonus(std::string_view id);                     // null if unknown
  static std::string GetNameForStatId(const LocalClaimableData& goal);
  static std::string GetDescriptionForStatId(std::string_view statId);
  static const std::vector<Hux::Zentro::RedeemerItem>* GetAchievementRewards(std::string_view id);  // null if unknown
  static std::vector<Hux::Zentro::RedeemerItem> GetRewards(const LocalClaimableData& claimable);
  // Returns the commander, or their shards, that the final goal in the list brings.
  static std::optional<Hux::Zentro::RedeemerItem> GetAllCompleteShardReward(const Claimables& list);
  // Returns when the stat will be reset next, in seconds; 0: never.
  static std::int64_t CalculateResetTimestamp(const Hux::Zentro::StatObject& stat);
};
