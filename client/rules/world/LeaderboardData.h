#pragma once

#include <string>
#include <vector>

#include "client/rules/world/EntityData.h"

namespace WorldShared {

enum class eLeaderboardState : std::int32_t { Inactive, Contested, Claimed };

// What an alliance has on a leaderboard: points, and more by the minute.
struct ScoreData {
  std::int64_t aid = 0;
  EntityFaction faction{};
  std::int64_t score = 0;  // at `scoreTS`
  std::int32_t pointsPerMinute = 0;
  std::int64_t scoreTS = 0;

  static void describe(auto& type) {
    Fields<&ScoreData::aid, &ScoreData::faction, &ScoreData::score, &ScoreData::pointsPerMinute,
           &ScoreData::scoreTS>(type);
  }
};

// Alliances that compete for something. An alliance that is asked for is on it from there on.
class LeaderboardData {
 public:
  std::string lid;
  std::string cid;
  std::vector<ScoreData> scores;  // in the order of their first points
  std::int64_t owner = 0;         // the winner
  std::int64_t startTS = 0;
  eLeaderboardState state{};

  LeaderboardData() = default;
  LeaderboardData(std::string lid, std::string cid, eLeaderboardState state)
      : lid(std::move(lid)), cid(std::move(cid)), state(state) {}

  EntityFaction faction() const { return faction_; }  // the winner's

  void Reset();
  // Gives the first alliance that ever scored. Throws for no alliance.
  std::int64_t AddPoints(std::int64_t allianceId, EntityFaction faction, std::int32_t points);
  ScoreData& GetScoreData(std::int64_t aid, EntityFaction faction);  // stays until the next one is added
  std::int32_t GetPassivePointRate(std::int64_t aid, EntityFaction faction);
  void SetPassivePointRate(std::int64_t allianceId, EntityFaction faction, std::int32_t pointsPerMinute,
                           std::int64_t currentTS);
  std::int64_t GetCurrentPoints(std::int64_t allianceId, std::int64_t currentTS) const;
  static std::int64_t GetCurrentPoints(const ScoreData& scoreData, std::int64_t currentTS);
  void CalculateWinner(std::int64_t currentTS);

  static void describe(auto& type) {
    Fields<&LeaderboardData::lid, &LeaderboardData::cid, &LeaderboardData::scores, &LeaderboardData::owner>(
        type);
    type.prop("faction", &LeaderboardData::faction, &LeaderboardData::IgnoreFaction);
    Fields<&LeaderboardData::startTS, &LeaderboardData::state>(type);
  }

 private:
  void IgnoreFaction(EntityFaction) {}  // written for others, but never taken from them

  EntityFaction faction_{};
};

struct ProgressRewardLogExtraData {
  std::int32_t milestone = 0;
  std::int32_t progress = 0;
  std::string eid;

  static void describe(auto& type) {
    Fields<&ProgressRewardLogExtraData::milestone, &ProgressRewardLogExtraData::progress,
           &ProgressRewardLogExtraData::eid>(type);
  }
};

}  // namespace WorldShared
