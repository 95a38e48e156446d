#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/core/data/Id.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

// A row of a leaderboard.
struct LeaderboardS3Entry {
  std::string name, tag;  // name of the player or alliance; tag of the alliance
  Id uid;                 // id of the player, or of the alliance on an alliance leaderboard
  std::int64_t aid = 0;   // alliance of the player; 0: none
  std::int32_t rank = -1, score = -1;
  std::string highestRank;
  engine::Json _data;  // the table that the entry was read from

  LeaderboardS3Entry() = default;
  explicit LeaderboardS3Entry(const engine::Json& data);
  bool IsValid() const { return rank >= 1 && score >= 0 && uid.Valid(); }
  std::string ToString() const;
  template <class T>
  T GetGameSpecificData() const {  // constructs a T from the row, to read further columns
    return T(_data);
  }
};

// A continuous range of ranks, best first: the contents of one of the backend's files.
struct LeaderboardS3Chunk {
  using Entries = std::vector<LeaderboardS3Entry>;

  std::int32_t timestamp = 0;    // when the file was written, in seconds
  std::int32_t chunkNumber = 0;  // position among the leaderboard's files
  std::int32_t minScore = 0, maxScore = -1, minRank = 0, maxRank = 0;
  Entries entries;

  explicit LeaderboardS3Chunk(const engine::Json& file);
  explicit LeaderboardS3Chunk(Entries found);  // sets `timestamp` to the current time

  std::string ToString() const;
  bool HasRank(std::int32_t rank) const { return minRank <= rank && rank <= maxRank; }
  bool HasScore(std::int32_t score) const { return minScore <= score && score <= maxScore; }
  Entries GetEntryRankRange(std::int32_t startRank, std::int32_t count) const;
  // Returns the entry with this score, or the first one below it, with up to `before` and `after` entries around it.
  Entries GetEntryScoreRange(std::int32_t score, std::int32_t before, std::int32_t after) const;
};

}  // namespace Hux::Zentro
