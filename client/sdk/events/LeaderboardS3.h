#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/events/LeaderboardS3Chunk.h"

namespace Hux::Zentro {

// A ranking. The backend publishes it as files with some of its places each; what was fetched is good for a while.
class LeaderboardS3 : public std::enable_shared_from_this<LeaderboardS3> {
 public:
  using Chunk = LeaderboardS3Chunk;
  using Entries = Chunk::Entries;
  using Callback = Action<const std::string&, const Entries&>;  // an error, or "" and the best first
  enum class TimeFrame { Unknown = 0, AllTime = 1, Weekly = 2, Monthly = 3 };
  enum class Grouping { Unknown = 0, Global = 1, Regional = 2, Friends = 3, Alliance = 4, Continent = 5 };

  explicit LeaderboardS3(const engine::Json& data);
  bool IsValid() const {
    return !setId.empty() && timeframe != TimeFrame::Unknown && grouping != Grouping::Unknown;
  }

  std::string title, description;
  std::string setId, instanceId, category, stat;
  std::string jsonKey;  // where the stat is a table, what counts of it
  TimeFrame timeframe;
  Grouping grouping;
  bool aggregateMembers;   // an alliance has what all of its members have
  std::int32_t staleTime;  // in seconds
  std::string id() const;  // "pcs_Global_Weekly"
  bool IsUserLeaderboard() const { return category == "UserStats"; }
  bool IsAllianceLeaderboard() const { return category == "AllianceStats"; }
  bool IsContinentLeaderboard() const { return grouping == Grouping::Continent; }  // else it is the whole world's

  void GetPage(std::int32_t startRank, std::int32_t count, bool isGlobal, const Callback& callback);
  // Who has that score, or is the first below it, with so many around him.
  void GetPageForScore(std::int32_t score, std::int32_t before, std::int32_t after, bool isGlobal,
                       const Callback& callback);
  // These alone, ranked among each other. For a while all who ask hear of the same.
  void GetScoresByUserIds(const std::vector<Id>& ids, const Callback& callback);
  std::int32_t GetLocalScore() const;  // the player's, or that of his alliance; -1 when there is none

  // ---- What was fetched
  std::size_t ChunkCount() const { return chunks.size(); }
  const Chunk* OldestChunk() const;  // these are null when there is none
  const Chunk* FindChunkForRank(std::int32_t rank) const;
  const Chunk* FindChunkForScore(std::int32_t score) const;
  void AddChunk(Chunk added);  // in place of those whose places it has too
  void UncacheChunk(const Chunk& chunk);
  void PruneStaleChunks();
  void ClearData() { chunks.clear(); }

 private:
  using Cut = Function<std::optional<Entries>, const LeaderboardS3&>;  // nothing: it does not have them

  bool ServeHeld(const Cut& cut, const Callback& callback);
  Action<const std::string&, const std::shared_ptr<LeaderboardS3>&> Serve(const Cut& cut, const Callback& callback,
                                                                          std::string_view errorWithoutFile) const;
  Entries insertLocalUserIntoResult(Entries page) const;

  std::vector<Chunk> chunks;
};

}  // namespace Hux::Zentro
