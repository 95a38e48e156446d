/*
 * Reads leaderboard rows and chunks from JSON, and cuts pages out of a chunk by rank or by score.
 * A chunk can also be built from bare rows, in which case its bounds are computed from them. The
 * bounds decide whether a chunk is searched at all, so they must match its rows.
 */
#include "client/sdk/events/LeaderboardS3Chunk.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"

namespace Hux::Zentro {

// A missing rank or score becomes -1, which IsValid rejects.
LeaderboardS3Entry::LeaderboardS3Entry(const engine::Json& data)
    : name(Dot::String("n", data)),
      tag(Dot::String("t", data)),
      uid(data["u"]),
      aid(Dot::Long("a", data)),
      rank(Dot::Integer("r", data, -1)),
      score(Dot::Integer("s", data, -1)),
      highestRank(Dot::String("hr", data)),
      _data(data) {}

std::string LeaderboardS3Entry::ToString() const {
  return fmt::format("[LeaderboardS3Entry: name={} tag={} uid={} rank={} score={} hr={} aid={}]", name, tag,
                     uid.ToString(), rank, score, highestRank, aid);
}

// Without a `maxScore`, the chunk gets -1 and so matches no score from 0 up.
LeaderboardS3Chunk::LeaderboardS3Chunk(const engine::Json& file)
    : timestamp(Dot::Integer("_ts", file)),
      chunkNumber(Dot::Integer("chunk", file)),
      minScore(Dot::Integer("minScore", file)),
      maxScore(Dot::Integer("maxScore", file, -1)),
      minRank(Dot::Integer("minRank", file)),
      maxRank(Dot::Integer("maxRank", file)),
      entries(Dot::List<LeaderboardS3Entry>("ranks", file)) {}

LeaderboardS3Chunk::LeaderboardS3Chunk(Entries found) : timestamp(Time::Now()), entries(std::move(found)) {
  // minmax needs at least one element. The default bounds remain, which match no score, and no
  // rank from 1 up.
  if (entries.empty()) return;
  const auto [last, first] = std::ranges::minmax(entries, {}, &LeaderboardS3Entry::score);
  minScore = last.score;
  maxScore = first.score;
  const auto [best, worst] = std::ranges::minmax(entries, {}, &LeaderboardS3Entry::rank);
  minRank = best.rank;
  maxRank = worst.rank;
}

std::string LeaderboardS3Chunk::ToString() const {
  return fmt::format("[LeaderboardS3Chunk]: #={} minScore={} maxScore={} minRank={} maxrank={} entries={}", chunkNumber,
                     minScore, maxScore, minRank, maxRank, entries.size());
}

LeaderboardS3Chunk::Entries LeaderboardS3Chunk::GetEntryRankRange(std::int32_t startRank, std::int32_t count) const {
  Entries page;
  std::ranges::copy_if(entries, std::back_inserter(page), [&](const LeaderboardS3Entry& entry) {
    // Subtracting avoids the overflow that `startRank + count` could cause with a huge count.
    // Start 11 and count 10 select ranks 11 to 20.
    return entry.rank >= startRank && entry.rank - startRank < count;
  });
  return page;
}

LeaderboardS3Chunk::Entries LeaderboardS3Chunk::GetEntryScoreRange(std::int32_t score, std::int32_t before,
                                                                   std::int32_t after) const {
  // Relies on the rows being sorted best first.
  const auto first = std::ranges::find_if(entries, [&](const auto& entry) { return entry.score <= score; });
  if (first == entries.end()) return {};
  // Both sides are clamped to the chunk, and the extra 1 is the found row itself. With scores 90,
  // 80, 70 and 60, asking for 75 with one row on either side finds 70 and returns 80, 70 and 60.
  return {first - std::min<std::ptrdiff_t>(before, first - entries.begin()),
          first + std::min<std::ptrdiff_t>(after + std::ptrdiff_t{1}, entries.end() - first)};
}

}  // namespace Hux::Zentro
