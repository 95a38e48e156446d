#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/events/LeaderboardS3Chunk.h"

namespace Hux::Zentro {

// A leaderboard. The backend publishes it in files (chunks) that contain a range of ranks each. Chunks are cached for a
// while.
class LeaderboardS3 : public std::enable_shared_from_this<LeaderboardS3> {
 public:
  using Chunk = LeaderboardS3Chunk;
  using Entries = Chunk::Entries;
  using Callback = Action<const std::string&, const Entries&>;  // an error, or "" and the entries, best first
  enum class TimeFrame { Unknown = 0, AllTime = 1, Weekly = 2, Monthly = 3 };
  enum class Grouping { Unknown = 0, Global = 1, Regional = 2, Friends = 3, Alliance = 4, Continent = 5 };

  explicit LeaderboardS3(const engine::Json& data);
  bool IsValid() const { return timeframe != TimeFrame::Unknown && grouping != Grouping::Unknown; }

  std::string title, description;
  std::string setId, instanceId, category, stat;
  std::string jsonKey;  // dotted path of the score, if the stat is a table
  TimeFrame timeframe;
  Grouping grouping;
  bool aggregateMembers;   // an alliance's score is the sum of its members' scores
  std::int32_t staleTime;  // in seconds
  std::string id() const;  // "pcs_Global_Weekly"
  bool IsUserLeaderboard() const { return category == "UserStats"; }
  bool IsAllianceLeaderboard() const { return category == "AllianceStats"; }
  bool IsContinentLeaderboard() const { return grouping == Grouping::Continent; }  // ranks only the player's continent

  // Gets up to `count` entries from `startRank` on. `isGlobal`: ranks all continents, not only the player's.
  void GetPage(std::int32_t startRank, std::int32_t count, bool isGlobal, const Callback& callback);
  // Gets the entry with this score, or the first one below it, with up to `before` and `after` entries around it.
  void GetPageForScore(std::int32_t score, std::int32_t before, std::int32_t after, bool isGlobal,
                       const Callback& callback);
  // Gets a ranking of only these users, and caches it. Until it expires, calls with other ids get this ranking, too.
  void GetScoresByUserIds(const std::vector<Id>& ids, const Callback& callback);
  std::int32_t GetLocalScore() const;  // score of the player or their alliance; -1 if there is none

  // ---- Cached chunks
  std::size_t ChunkCount() const { return chunks.size(); }
  const Chunk* OldestChunk() const;                          // null if there is none
  const Chunk* FindChunkForRank(std::int32_t rank) const;    // null if there is none
  const Chunk* FindChunkForScore(std::int32_t score) const;  // null if there is none
  void AddChunk(Chunk added);                                // replaces the chunks whose ranks it covers
  void UncacheChunk(const Chunk& chunk);
  void PruneStaleChunks();
  void ClearData() { chunks.clear(); }

 private:
  using PageSelector = Function<std::optional<Entries>, const LeaderboardS3&>;  // nullopt if no chunk has the page

  bool ServeFromCache(const PageSelector& selectPage, const Callback& callback);
  Action<const std::string&, const std::shared_ptr<LeaderboardS3>&> ServeAfterDownload(
      const char* loader, const PageSelector& selectPage, const Callback& callback,
      std::string_view errorWithoutFile) const;
  Entries insertLocalUserIntoResult(Entries page) const;

  std::vector<Chunk> chunks;
};

}  // namespace Hux::Zentro
