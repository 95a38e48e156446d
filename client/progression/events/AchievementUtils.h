#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/AchievementLog.h"

struct AchievementBundleConfig;
struct AchievementConfig;
struct RedeemerObject;
namespace Hux::Zentro {
struct RedeemerItem;
}

enum class AchievementState { Finished, Running };

// Bundles of goals, and the player's progress with them. Each goal counts one of the player's stats up to a threshold.
// Logs that the backend has ended are ignored.
struct AchievementUtils {
  struct Solved {
    int finished = 0, total = 0;
  };
  struct Points {
    double solved = 0, total = 0;
  };

  // ---- One bundle
  static std::vector<const AchievementConfig*> GetSubAchievements(const AchievementBundleConfig& ota);
  static AchievementProgress ProgressOf(const AchievementLog& log, const AchievementConfig& goal);
  static bool IsReached(const AchievementProgress& progress, const AchievementConfig& goal);
  static Solved GetSolved(const AchievementLog& log, const AchievementBundleConfig& ota);  // counts goals
  // Returns the points of the whole bundle. Of several goals with the same stat, only the highest counts, unless the
  // bundle requires them in sequence.
  static Points GetPoints(const AchievementLog& log, const AchievementBundleConfig& ota);
  static double GetTotal(const AchievementBundleConfig& ota) { return GetPoints({}, ota).total; }
  static bool IsComplete(const AchievementLog& log, const AchievementBundleConfig& ota);
  static std::int64_t EndTime(const AchievementLog& log, const AchievementBundleConfig& ota);  // 0: no time limit
  // Returns when the bundle's countdown ends: at the bundle's end, or 0 if the player has reached all goals before.
  static std::int64_t CountdownTarget(const AchievementLog& log, const AchievementBundleConfig& ota);
  static AchievementState GetState(const AchievementLog& log, const AchievementBundleConfig& ota);
  static int GetUnclaimedCount(const AchievementLog& log, const AchievementBundleConfig& ota);  // unclaimed prizes
  static std::vector<Hux::Zentro::RedeemerItem> ConvertPrizes(const std::vector<RedeemerObject>& prizes);

  // ---- All bundles that the player has started
  static int GetUnclaimedCount();
  static int GetCompletedUnclaimedCount();  // unclaimed prizes of finished bundles
  static int GetActiveAchievementsCount();
  static int GetUnseenCount();  // bundles that the player has never opened
  // Returns the id of the bundle with that goal; empty if there is none.
  static std::string GetActiveAchievementIdForSubAchievementId(std::string_view subAid);
  // Returns nothing if no bundle has the goal, or the backend has ended that bundle.
  static std::optional<AchievementProgress> GetAchievementProgress(std::string_view subAid);

  // ---- News
  static bool HasNews();  // whether there are new bundles or reached goals; reports each only once
  static void MarkSeen(std::string_view achievementId);
  static bool HasSeen(std::string_view achievementId);

  // ---- Where a stat can be increased
  // A destination, read from a token such as "RequiredBuildingClass|training", "GotoBuilding|mill|3", or only an item.
  struct GoTo {
    std::string item, type = "Collect";
    std::int32_t level = -1;
  };
  static GoTo ParseGamestatGoTo(std::string_view token);
  static std::string GetGotoToken(const std::string& stat);  // or empty
  static void Follow(const std::string& gotoToken);
};
