#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "client/rules/world/EntityData.h"

namespace WorldShared {

enum class eLeaderboardState : std::int32_t { Inactive, Contested, Claimed };

// An alliance's score on a leaderboard. It may also grow every minute.
struct ScoreData {
  std::int64_t aid = 0;
  EntityFaction faction{};
  std::int64_t score = 0;  // score at the time `scoreTS`
  std::int32_t pointsPerMinute = 0;
  std::int64_t scoreTS = 0;

  static void describe(auto& type) {
    Fields<&ScoreData::aid, &ScoreData::faction, &ScoreData::score, &ScoreData::pointsPerMinute, &ScoreData::scoreTS>(
        type);
  }
};

// Alliances that compete for something. GetScoreData and GetPassivePointRate add an alliance if it is missing.
class LeaderboardData {
 public:
  std::string lid;
  std::string cid;
  std::vector<ScoreData> scores;  // in the order in which the alliances were added
  std::int64_t owner = 0;         // id of the winning alliance
  std::int64_t startTS = 0;
  eLeaderboardState state{};

  LeaderboardData() = default;
  LeaderboardData(std::string lid, std::string cid, eLeaderboardState state)
      : lid(std::move(lid)), cid(std::move(cid)), state(state) {}

  EntityFaction faction() const { return faction_; }  // faction of the winner

  void Reset();
  // Adds to an alliance's score. Returns the id of the first alliance in `scores`, even if another one leads. Throws if
  // `allianceId` is 0.
  std::int64_t AddPoints(std::int64_t allianceId, EntityFaction faction, std::int32_t points);
  ScoreData& GetScoreData(std::int64_t aid, EntityFaction faction);  // valid until an alliance is added
  std::int32_t GetPassivePointRate(std::int64_t aid, EntityFaction faction);
  void SetPassivePointRate(std::int64_t allianceId, EntityFaction faction, std::int32_t pointsPerMinute,
                           std::int64_t currentTS);
  std::int64_t GetCurrentPoints(std::int64_t allianceId, std::int64_t currentTS) const;
  static std::int64_t GetCurrentPoints(const ScoreData& scoreData, std::int64_t currentTS);
  void CalculateWinner(std::int64_t currentTS);

  static void describe(auto& type) {
    Fields<&LeaderboardData::lid, &LeaderboardData::cid, &LeaderboardData::scores, &LeaderboardData::owner>(type);
    type.prop("faction", &LeaderboardData::faction, &LeaderboardData::IgnoreFaction);
    Fields<&LeaderboardData::startTS, &LeaderboardData::state>(type);
  }

 private:
  void IgnoreFaction(EntityFaction) {}  // the faction is written, but ignored when reading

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
