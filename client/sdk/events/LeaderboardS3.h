#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/core/data/Id.h"
#include "client/core/runtime/Action.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

struct LeaderboardS3Entry {
  std::string name, tag;  // of a player or an alliance; the tag is an alliance's
  Id uid;                 // his number, or on a board of alliances theirs
  std::int64_t aid = 0;   // of a player's alliance; 0 without one
  std::int32_t rank = -1, score = -1;

  LeaderboardS3Entry() = default;
  explicit LeaderboardS3Entry(const engine::Json& data);
  bool IsValid() const { return rank >= 1 && score >= 0 && uid.Valid(); }
};

// A ranking. The backend publishes it as files with some of its places each; what was fetched is good for a while.
class LeaderboardS3 : public std::enable_shared_from_this<LeaderboardS3> {
 public:
  using Entries = std::vector<LeaderboardS3Entry>;
  using Callback = Action<const std::string&, const Entries&>;  // an error, or "" and the best first

  explicit LeaderboardS3(const engine::Json& data);
  bool IsValid() const { return !setId.empty() && !grouping.empty() && !timeframe.empty(); }

  std::string title, description;
  std::string setId, instanceId, category, stat, grouping, timeframe;
  std::string id() const { return instanceId + "_" + grouping + "_" + timeframe; }
  bool IsAllianceLeaderboard() const { return category == "AllianceStats"; }  // else it ranks players
  bool IsContinentLeaderboard() const { return grouping == "Continent"; }     // else it is the whole world's

  void GetPage(std::int32_t startRank, std::int32_t count, bool isGlobal, Callback callback);
  // Who has that score, or is the first below it, with so many around him.
  void GetPageForScore(std::int32_t score, std::int32_t before, std::int32_t after, bool isGlobal, Callback callback);
  std::int32_t GetLocalScore() const;  // the player's, or that of his alliance; -1 when there is none

 private:
  struct Chunk {
    std::int32_t timestamp = 0, minScore = 0, maxScore = -1, minRank = 0, maxRank = 0;
    Entries entries;
  };
  // What a page is about: a place, or a score.
  struct Wanted {
    const char* path;
    std::int32_t value;
    std::int32_t Chunk::*min, Chunk::*max;
  };
  using Cut = Function<Entries, const Chunk&>;

  const Chunk* Find(const Wanted& wanted) const;  // null when it is not there, or too old
  void WithChunk(const Wanted& wanted, bool isGlobal, Cut cut, Callback callback);
  void Add(const engine::Json& data);

  std::int32_t staleTime = 0;  // in seconds
  std::vector<Chunk> chunks;
};

}  // namespace Hux::Zentro
