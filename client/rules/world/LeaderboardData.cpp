/*
 * Keeps alliance scores that can also grow with time. A score is stored as of a timestamp in
 * milliseconds together with a rate per minute, and the gain since then is computed on request, so
 * nothing has to run every minute. AddPoints changes just the stored score, while owner, faction
 * and state stay as they are until CalculateWinner is called.
 */
#include "client/rules/world/LeaderboardData.h"

#include <stdexcept>

#include "client/rules/world/WSLogger.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"

namespace WorldShared {

// lid and cid are kept, so the board stays the same one after a reset.
void LeaderboardData::Reset() {
  scores.clear();
  owner = 0;
  faction_ = EntityFaction::Neutral;
  startTS = 0;
  state = eLeaderboardState::Inactive;
}

std::int64_t LeaderboardData::AddPoints(std::int64_t allianceId, EntityFaction faction, std::int32_t points) {
  // Checked before GetScoreData, which would add an entry for id 0.
  if (allianceId == 0) throw std::runtime_error("Received invalid alliance Id of 0");
  GetScoreData(allianceId, faction).score += points;
  return scores.front().aid;
}

ScoreData& LeaderboardData::GetScoreData(std::int64_t aid, EntityFaction faction) {
  if (ScoreData* score = engine::Find(scores, aid, &ScoreData::aid)) return *score;
  // The entry is added all the same. For an alliance already listed, the faction argument has no
  // effect.
  if (faction == EntityFaction::Neutral) {
    Log::Write("ERROR: Adding EntityFaction.Neutral to leaderboard score data!!");
  }
  ScoreData& newScore = scores.emplace_back();
  newScore.aid = aid;
  newScore.faction = faction;
  return newScore;
}

std::int32_t LeaderboardData::GetPassivePointRate(std::int64_t aid, EntityFaction faction) {
  return GetScoreData(aid, faction).pointsPerMinute;
}

void LeaderboardData::SetPassivePointRate(std::int64_t allianceId, EntityFaction faction, std::int32_t pointsPerMinute,
                                          std::int64_t currentTS) {
  ScoreData& alliance = GetScoreData(allianceId, faction);
  // Must come before the next two lines, because the gain so far is due at the old rate and from
  // the old timestamp. A new alliance has rate 0, so its timestamp of 0 earns nothing.
  alliance.score = GetCurrentPoints(alliance, currentTS);
  alliance.scoreTS = currentTS;
  alliance.pointsPerMinute = pointsPerMinute;
}

std::int64_t LeaderboardData::GetCurrentPoints(std::int64_t allianceId, std::int64_t currentTS) const {
  const ScoreData* score = engine::Find(scores, allianceId, &ScoreData::aid);
  return score ? GetCurrentPoints(*score, currentTS) : 0;
}

std::int64_t LeaderboardData::GetCurrentPoints(const ScoreData& scoreData, std::int64_t currentTS) {
  // Subtracted as integers first, since a float is too coarse for large timestamps.
  const auto elapsed = static_cast<float>(currentTS - scoreData.scoreTS);
  const float gainedPoints = static_cast<float>(scoreData.pointsPerMinute) * elapsed / 1000 / 60;
  return scoreData.score + engine::Saturate<std::int32_t>(gainedPoints);
}

void LeaderboardData::CalculateWinner(std::int64_t currentTS) {
  std::int64_t bestPoints = -1;
  for (const ScoreData& alliance : scores) {
    const std::int64_t points = GetCurrentPoints(alliance, currentTS);
    // A tie keeps the alliance added first. Starting from -1 lets one with 0 points become owner,
    // although the state is then Inactive.
    if (points <= bestPoints) continue;
    bestPoints = points;
    owner = alliance.aid;
    faction_ = alliance.faction;
  }
  state = bestPoints > 0 ? eLeaderboardState::Claimed : eLeaderboardState::Inactive;
}

}  // namespace WorldShared
