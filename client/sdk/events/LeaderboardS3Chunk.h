#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/core/data/Id.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

// A row of a ranking.
struct LeaderboardS3Entry {
  std::string name, tag;  // of a player or an alliance; the tag is an alliance's
  Id uid;                 // his number, or on a board of alliances theirs
  std::int64_t aid = 0;   // of a player's alliance; 0 without one
  std::int32_t rank = -1, score = -1;

  LeaderboardS3Entry() = default;
  explicit LeaderboardS3Entry(const engine::Json& data);
  bool IsValid() const { return rank >= 1 && score >= 0 && uid.Valid(); }
};

// Some places of a ranking without a gap, the best first: what one of the backend's files has.
struct LeaderboardS3Chunk {
  using Entries = std::vector<LeaderboardS3Entry>;

  std::int32_t timestamp = 0;  // when it was written
  std::int32_t minScore = 0, maxScore = -1, minRank = 0, maxRank = 0;
  Entries entries;

  explicit LeaderboardS3Chunk(const engine::Json& file);
  explicit LeaderboardS3Chunk(Entries found);  // written now

  bool HasRank(std::int32_t rank) const { return minRank <= rank && rank <= maxRank; }
  bool HasScore(std::int32_t score) const { return minScore <= score && score <= maxScore; }
  Entries GetEntryRankRange(std::int32_t startRank, std::int32_t count) const;
  // Who has that score, or is the first below it, with so many around him.
  Entries GetEntryScoreRange(std::int32_t score, std::int32_t before, std::int32_t after) const;
};

}  // namespace Hux::Zentro
