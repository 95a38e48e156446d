/*
 * Serves pages of a ranking from cached chunks, and downloads a chunk when none fits. Both page
 * requests describe the wanted page as a selector, try it on this board's cache, and otherwise run
 * it on the board that the download delivers. Before a page reaches the caller, the player's row
 * is moved to fit their current score. Stale chunks are dropped at the start of each request, not
 * by a timer.
 */
#include "client/sdk/events/LeaderboardS3.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/events/LeaderboardS3Manager.h"
#include "client/sdk/events/StatsManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/sdk/social/AlliancesManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

namespace Hux::Zentro {

// Chunks expire after 600 seconds if the data has no `staleTime`.
LeaderboardS3::LeaderboardS3(const engine::Json& data)
    : title(Dot::Loc("title", data)),
      description(Dot::Loc("description", data)),
      setId(Dot::String("_id", data)),
      instanceId(Dot::String("instanceId", data)),
      category(Dot::String("category", data)),
      stat(Dot::String("stat", data)),
      jsonKey(Dot::String("jsonKey", data)),
      timeframe(Dot::Enum<TimeFrame>("timeframe", data)),
      grouping(Dot::Enum<Grouping>("grouping", data)),
      aggregateMembers(Dot::Bool("aggregateMembers", data)),
      staleTime(Dot::Integer("staleTime", data, 600)) {}

std::string LeaderboardS3::id() const {
  return fmt::format("{}_{}_{}", instanceId, engine::EnumName(grouping), engine::EnumName(timeframe));
}

// ---- Pages

void LeaderboardS3::GetPage(std::int32_t startRank, std::int32_t count, bool isGlobal, const Callback& callback) {
  // Captures by value, because the selector may run after this method has returned. It takes the
  // board as a parameter, since the download may deliver another object than this one. The page
  // ends with its chunk: if that holds ranks 1 to 100, a request for 10 entries from rank 95 gets
  // six.
  const PageSelector selectPage = [startRank, count](const LeaderboardS3& board) {
    const Chunk* chunk = board.FindChunkForRank(startRank);
    return chunk ? std::optional(chunk->GetEntryRankRange(startRank, count)) : std::nullopt;
  };
  if (ServeFromCache(selectPage, callback)) return;
  // The empty last argument makes a missing file an empty page instead of an error.
  // GetPageForScore reports "failedToLoadChunk" in that case.
  Hub::Find<LeaderboardS3Manager>()->LoadLeaderboardChunkByRank(
      id(), startRank, isGlobal, /*forceReload=*/true,
      ServeAfterDownload("LoadLeaderboardChunkByRank", selectPage, callback, ""));
}

void LeaderboardS3::GetPageForScore(std::int32_t score, std::int32_t before, std::int32_t after, bool isGlobal,
                                    const Callback& callback) {
  const PageSelector selectPage = [score, before, after](const LeaderboardS3& board) {
    const Chunk* chunk = board.FindChunkForScore(score);
    return chunk ? std::optional(chunk->GetEntryScoreRange(score, before, after)) : std::nullopt;
  };
  if (ServeFromCache(selectPage, callback)) return;
  Hub::Find<LeaderboardS3Manager>()->LoadLeaderboardChunkByScore(
      id(), score, isGlobal, /*forceReload=*/true,
      ServeAfterDownload("LoadLeaderboardChunkByScore", selectPage, callback, "failedToLoadChunk"));
}

bool LeaderboardS3::ServeFromCache(const PageSelector& selectPage, const Callback& callback) {
  // Must come before the selection, or an expired chunk could be served.
  PruneStaleChunks();
  const auto page = selectPage(*this);
  // Runs the callback before the request returns. The player's row is inserted into a copy, so the
  // cached chunk keeps its own rows.
  if (page) callback("", insertLocalUserIntoResult(*page));
  return page.has_value();
}

// Returns a callback for a download, which passes the requested page on to `callback`. If nobody has this rank or score
// yet, there is no file, and `callback` gets `errorWithoutFile` as its error.
Action<const std::string&, const std::shared_ptr<LeaderboardS3>&> LeaderboardS3::ServeAfterDownload(
    const char* loader, const PageSelector& selectPage, const Callback& callback,
    std::string_view errorWithoutFile) const {
  // The error text is copied into a string, because a view might not outlive the download.
  // `loader` stays a bare pointer, so pass a literal. `this` isn't captured, so the callback
  // doesn't depend on this board's lifetime.
  return [loader, selectPage, callback, errorWithoutFile = std::string(errorWithoutFile)](const std::string& error,
                                                                                          const auto& board) {
    if (!error.empty()) {
      engine::log::Error("LeaderboardsS3 {}: {}", loader, error);
      return callback(error, {});
    }
    if (!board) {
      if (errorWithoutFile.empty()) {
        engine::log::Warning("LeaderboardsS3 GetPage: no board returned from {}. Has LB data been generated yet?",
                             loader);
      }
      return callback(errorWithoutFile, {});
    }
    const auto page = selectPage(*board);
    if (!page) engine::log::Error("The file of the ranking {} lacks the requested part", board->id());
    if (page) {
      callback("", board->insertLocalUserIntoResult(*page));
    } else {
      callback("failedToLoadChunk", {});
    }
  };
}

void LeaderboardS3::GetScoresByUserIds(const std::vector<Id>& ids, const Callback& callback) {
  PruneStaleChunks();
  // With a cached chunk, `ids` only determines the number of entries: three ids get ranks 1 to 3.
  if (const Chunk* firstChunk = FindChunkForRank(1)) {
    return callback("", firstChunk->GetEntryRankRange(1, static_cast<std::int32_t>(ids.size())));
  }
  // Keeps the board alive until the reply arrives. This requires that a shared_ptr owns the board;
  // otherwise shared_from_this throws.
  const auto onLoaded = [self = shared_from_this(), callback](const std::string& error, const Entries& entries) {
    if (!error.empty()) return callback(error, {});
    // AddChunk would keep chunks outside the new range of ranks, and ranks among a few users must
    // not mix with those of the full ranking.
    self->ClearData();
    // The new chunk is stamped with the current time. If `entries` is empty, it covers no rank
    // from 1 up, so the next call asks the backend again.
    self->AddChunk(Chunk(entries));
    callback("", entries);
  };
  Hub::Find<LeaderboardS3Manager>()->GetScoresByUserIds(setId, ids, onLoaded);
}

// ---- The player

std::int32_t LeaderboardS3::GetLocalScore() const {
  const auto* stats = Hub::Find<StatsManager>();
  if (IsUserLeaderboard() && stats && !stat.empty()) {
    return jsonKey.empty() ? stats->GetIntValue(stat) : Dot::Integer(jsonKey, stats->GetJSONValue(stat), -1);
  }
  const AlliancesManager* alliances = AlliancesManager::Instance();
  const Alliance* alliance = alliances ? alliances->DB.currentAlliance.get() : nullptr;
  if (!IsAllianceLeaderboard() || !alliance || stat.empty()) return -1;
  // Comes before the check of the alliance's own stats, so the sum doesn't depend on the alliance
  // having this stat itself.
  if (aggregateMembers) return alliance->GetAggregateStatInt(stat, 1);
  if (!alliance->stats.Has(stat)) return -1;
  return jsonKey.empty() ? alliance->stats[stat].intValue()
                         : Dot::Integer(jsonKey, alliance->stats[stat].jsonValue(), -1);
}

// Moves the player to the rank of their current score, because the file may contain an older score or none.
LeaderboardS3::Entries LeaderboardS3::insertLocalUserIntoResult(Entries page) const {
  const auto* stats = Hub::Find<StatsManager>();
  const User* user = Hub::Instance()->LoginManager->LocalUser();
  if (page.size() < 2 || IsAllianceLeaderboard() || !stats || !user) return page;
  const std::int32_t score = stats->GetIntValue(stat);
  // A score outside the page's range belongs on another page, so the page stays as it is. For
  // example, 250 isn't inserted into a page from 500 to 300.
  if (score <= 0 || score > page.front().score || score < page.back().score) return page;
  // Read this before the erase below, which may remove the first row.
  const std::int32_t first = page.front().rank;
  LeaderboardS3Entry ownEntry;
  if (const auto old = std::ranges::find(page, user->Id, &LeaderboardS3Entry::uid); old != page.end()) {
    if (old->score == score) return page;
    // Copy the row before erasing it, as that invalidates `old`. The copy keeps the row's other
    // columns.
    ownEntry = *old;
    page.erase(old);
  } else {
    const AlliancesManager* alliances = AlliancesManager::Instance();
    const Alliance* alliance = alliances ? alliances->DB.currentAlliance.get() : nullptr;
    ownEntry.uid = user->Id;
    ownEntry.name = user->Name;
    ownEntry.tag = alliance ? alliance->tag : "";
    ownEntry.aid = alliance ? alliance->aid.Value() : 0;
  }
  ownEntry.score = score;
  // The player goes behind equal scores. Suppose ranks 11 to 14 have 500, 400, 300 and 200, and
  // the player rises from 200 to 400: their row is removed, then inserted before 300, and gets
  // rank 13, while 300 moves to 14.
  page.insert(std::ranges::find_if(page, [&](const auto& entry) { return entry.score < score; }), ownEntry);
  for (std::size_t i = 0; i < page.size(); ++i) page[i].rank = first + static_cast<std::int32_t>(i);
  return page;
}

// ---- Cached chunks

const LeaderboardS3Chunk* LeaderboardS3::OldestChunk() const {
  const auto oldest = std::ranges::min_element(chunks, {}, &Chunk::timestamp);
  return oldest == chunks.end() ? nullptr : &*oldest;
}

const LeaderboardS3Chunk* LeaderboardS3::FindChunkForRank(std::int32_t rank) const {
  return engine::FindIf(chunks, [&](const Chunk& chunk) { return chunk.HasRank(rank); });
}

const LeaderboardS3Chunk* LeaderboardS3::FindChunkForScore(std::int32_t score) const {
  return engine::FindIf(chunks, [&](const Chunk& chunk) { return chunk.HasScore(score); });
}

void LeaderboardS3::AddChunk(Chunk added) {
  // Chunks that overlap only in part stay: adding ranks 1 to 100 removes 1 to 50, but not 51 to
  // 150.
  std::erase_if(chunks, [&](const Chunk& old) { return added.minRank <= old.minRank && old.maxRank <= added.maxRank; });
  chunks.push_back(std::move(added));
}

// The index is computed from the address, so `chunk` must be an element of `chunks`, not a copy.
// The erase invalidates pointers to it and to later chunks.
void LeaderboardS3::UncacheChunk(const Chunk& chunk) { chunks.erase(chunks.begin() + (&chunk - chunks.data())); }

void LeaderboardS3::PruneStaleChunks() {
  // A chunk is stale as soon as its age reaches `staleTime`: with 600, it is still served at 599
  // seconds.
  std::erase_if(chunks, [this](const Chunk& chunk) { return Time::Since(chunk.timestamp) >= staleTime; });
}

}  // namespace Hux::Zentro
