#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/AchievementLog.h"

struct AchievementBundleConfig;
struct AchievementConfig;

enum class AchievementState { Finished, Running };

// Bundles of goals, and how far the player is with them. Each goal counts one of his stats up to a threshold. A log
// that the backend has ended counts for nothing.
struct AchievementUtils {
  struct Solved {
    int finished = 0, total = 0;
  };
  struct Points {
    double solved = 0, total = 0;
  };

  // ---- One of them
  static std::vector<const AchievementConfig*> GetSubAchievements(const AchievementBundleConfig& ota);
  static AchievementProgress ProgressOf(const AchievementLog& log, const AchievementConfig& goal);
  static bool IsReached(const AchievementProgress& progress, const AchievementConfig& goal);
  static Solved GetSolved(const AchievementLog& log, const AchievementBundleConfig& ota);  // its goals
  // Towards all of it. Goals that count the same are steps of one way, unless the bundle wants one after the other.
  static Points GetPoints(const AchievementLog& log, const AchievementBundleConfig& ota);
  static double GetTotal(const AchievementBundleConfig& ota) { return GetPoints({}, ota).total; }
  static bool IsComplete(const AchievementLog& log, const AchievementBundleConfig& ota);
  static std::int64_t EndOf(const AchievementLog& log, const AchievementBundleConfig& ota);  // 0: there is no hurry
  static AchievementState GetState(const AchievementLog& log, const AchievementBundleConfig& ota);
  static int GetUnclaimedCount(const AchievementLog& log, const AchievementBundleConfig& ota);  // prizes that wait

  // ---- All that he has begun
  static int GetUnclaimedCount();
  static int GetCompletedUnclaimedCount();  // of those that are over
  static int GetActiveAchievementsCount();
  static int GetUnseenCount();  // that he has never opened
  // The bundle that asks for that goal, or nothing.
  static std::string GetActiveAchievementIdForSubAchievementId(std::string_view said);
  static std::optional<AchievementProgress> GetAchievementProgress(std::string_view said);  // of that goal, likewise

  // ---- What he has not heard of yet
  static bool HasNews();  // bundles, or goals that he has reached; it tells of each once
  static void MarkSeen(std::string_view achievementId);
  static bool HasSeen(std::string_view achievementId);

  // ---- The way to where a stat rises: "RequiredBuildingClass|training", "GotoBuilding|mill|3", or an item alone
  struct GoTo {
    std::string item, type = "Collect";
    std::int32_t level = -1;
  };
  static GoTo ParseGamestatGoTo(std::string_view token);
  static std::string GetGotoToken(const std::string& stat);  // empty: there is none
  static void Follow(const std::string& gotoToken);
};
