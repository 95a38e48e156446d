#include "client/sdk/events/LeaderboardS3.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/events/LeaderboardS3Manager.h"
#include "client/sdk/events/StatsManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/AlliancesManager.h"

namespace Hux::Zentro {

LeaderboardS3Entry::LeaderboardS3Entry(const engine::Json& data)
    : name(Dot::String("n", data)),
      tag(Dot::String("t", data)),
      uid(data["u"]),
      aid(Dot::Long("a", data)),
      rank(Dot::Integer("r", data, -1)),
      score(Dot::Integer("s", data, -1)) {}

LeaderboardS3::LeaderboardS3(const engine::Json& data)
    : title(Dot::String("title", data)),
      description(Dot::String("description", data)),
      setId(Dot::String("_id", data)),
      instanceId(Dot::String("instanceId", data)),
      category(Dot::String("category", data)),
      stat(Dot::String("stat", data)),
      grouping(Dot::String("grouping", data)),
      timeframe(Dot::String("timeframe", data)),
      staleTime(Dot::Integer("staleTime", data, 600)) {}

void LeaderboardS3::GetPage(std::int32_t startRank, std::int32_t count, bool isGlobal, Callback callback) {
  const auto cut = [startRank, count](const Chunk& chunk) {
    Entries page;
    std::ranges::copy_if(chunk.entries, std::back_inserter(page), [&](const LeaderboardS3Entry& entry) {
      return entry.rank >= startRank && entry.rank - startRank < count;
    });
    return page;
  };
  WithChunk({"rank", startRank, &Chunk::minRank, &Chunk::maxRank}, isGlobal, cut, std::move(callback));
}

void LeaderboardS3::GetPageForScore(std::int32_t score, std::int32_t before, std::int32_t after, bool isGlobal,
                                    Callback callback) {
  const auto cut = [score, before, after](const Chunk& chunk) {
    const auto& all = chunk.entries;
    const auto first = std::ranges::find_if(all, [&](const auto& entry) { return entry.score <= score; });
    if (first == all.end()) return Entries();
    const auto begin = first - std::min<std::ptrdiff_t>(before, first - all.begin());
    return Entries(begin, first + std::min<std::ptrdiff_t>(after + std::ptrdiff_t{1}, all.end() - first));
  };
  WithChunk({"score", score, &Chunk::minScore, &Chunk::maxScore}, isGlobal, cut, std::move(callback));
}

std::int32_t LeaderboardS3::GetLocalScore() const {
  if (!IsAllianceLeaderboard()) {
    const auto* stats = Hub::Find<StatsManager>();
    return stats ? stats->GetIntValue(stat) : -1;
  }
  const AlliancesManager* alliances = AlliancesManager::Instance();
  const Alliance* own = alliances ? alliances->DB.currentAlliance.get() : nullptr;
  return own ? own->GetAggregateStatInt(stat, 1) : -1;
}

const LeaderboardS3::Chunk* LeaderboardS3::Find(const Wanted& wanted) const {
  const auto found = std::ranges::find_if(chunks, [&](const Chunk& chunk) {
    return Time::Since(chunk.timestamp) < staleTime && chunk.*wanted.min <= wanted.value &&
           wanted.value <= chunk.*wanted.max;
  });
  return found == chunks.end() ? nullptr : &*found;
}

void LeaderboardS3::WithChunk(const Wanted& wanted, bool isGlobal, Cut cut, Callback callback) {
  if (const Chunk* known = Find(wanted)) return callback("", cut(*known));
  auto* manager = Hub::Find<LeaderboardS3Manager>();
  if (!manager) return callback("leaderboardNotFound", {});
  const auto take = [=, self = shared_from_this()](const std::string& error, const engine::Json& file) {
    if (!error.empty()) return callback(error, {});
    if (file.IsNull()) return callback("", {});  // nobody has such a place yet
    self->Add(file);
    const Chunk* chunk = self->Find(wanted);
    chunk ? callback("", cut(*chunk)) : callback("failedToLoadChunk", {});
  };
  manager->Fetch(fmt::format("/leaderboardss3/file-for-{}/{}/{}", wanted.path, setId, wanted.value), isGlobal, take);
}

// In place of those whose places it has too.
void LeaderboardS3::Add(const engine::Json& data) {
  Chunk added{.timestamp = Dot::Integer("_ts", data),
              .minScore = Dot::Integer("minScore", data),
              .maxScore = Dot::Integer("maxScore", data, -1),
              .minRank = Dot::Integer("minRank", data),
              .maxRank = Dot::Integer("maxRank", data),
              .entries = {}};
  for (const engine::Json& row : data["ranks"].Items()) {
    if (LeaderboardS3Entry entry(row); entry.IsValid()) added.entries.push_back(std::move(entry));
  }
  std::erase_if(chunks, [&](const Chunk& old) {
    return Time::Since(old.timestamp) >= staleTime || (added.minRank <= old.minRank && old.maxRank <= added.maxRank);
  });
  chunks.push_back(std::move(added));
}

}  // namespace Hux::Zentro
