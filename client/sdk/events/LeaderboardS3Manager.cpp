/*
 * Finds the ranking file that covers a rank or score, downloads it and caches it as a chunk of its
 * board. A load asks the backend for the file's name, builds an address from the bucket that
 * OnData received, and leaves the download to a coroutine that adds the parsed chunk. The boards
 * share one limit on cached chunks, so a load for one board can evict a chunk of another. OnData
 * therefore has to run before a load can succeed.
 */
#include "client/sdk/events/LeaderboardS3Manager.h"

#include <algorithm>

#include "client/assets/download/Cache.h"
#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/services/URLManager.h"
#include "client/sdk/social/AlliancesManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {

void LeaderboardS3Manager::Initialize(const Config& config) {
  _storageHost = config.LeaderboardsS3Config.StorageHost;
  const Action<>& jump = config.LeaderboardsS3Config.JumpToLeaderboardsS3;
  // The handler captures a copy of the action, because `jump` is a reference into the config and
  // the handler runs later.
  if (jump) Hub().URLManager->Register("/leaderboards", [jump](const URLRequest&) { jump(); });
}

void LeaderboardS3Manager::OnData(const Json& data, Action<bool> callback) {
  s3Bucket = Dot::String("s3Bucket", data);
  // A missing limit becomes 10, and 0 or less becomes 1. Without the lower bound, -1 would turn
  // into a huge unsigned number and nothing would be evicted.
  maxChunksCached = static_cast<std::size_t>(std::max(Dot::Integer("maxChunksCached", data, 10), 1));
  // A reply without boards keeps the present ones and their chunks.
  if (Boards boards = Dot::List<Board>("leaderboards", data); !boards.empty()) _leaderboards = std::move(boards);
  if (AlliancesManager* alliances = AlliancesManager::Instance()) {
    const Action<const std::shared_ptr<Alliance>&> forget(this, &LeaderboardS3Manager::ClearAllAllianceLeaderboards);
    // Data can arrive repeatedly, so the handler is removed before it is added. Otherwise, it
    // would run once more per event after each refresh.
    for (auto* event : {&alliances->OnLocalUserLeft, &alliances->OnLocalUserKicked}) {
      *event -= forget;
      *event += forget;
    }
  }
  callback(true);
}

void LeaderboardS3Manager::Disconnect(bool isLogout) {
  AutoRefreshingManager::Disconnect(isLogout);
  // A download in progress still holds its own pointer to its board.
  _leaderboards.clear();
}

LeaderboardS3Manager::Board LeaderboardS3Manager::GetLeaderboardInstance(std::string_view id) const {
  return engine::Find(_leaderboards, id, [](const Board& board) { return board->id(); });
}

// ---- Files

void LeaderboardS3Manager::LoadLeaderboardChunkByRank(std::string_view id, std::int32_t rank, bool isGlobal,
                                                      bool forceReload, const OnLoaded& cb) {
  const Board board = GetLeaderboardInstance(id);
  if (!board) return cb("leaderboardNotFound", nullptr);
  // "alreadyLoaded" comes with the board, so a caller can go on to read the chunk. This callback
  // runs before the function returns, unlike the one after a download.
  if (!forceReload && board->FindChunkForRank(rank)) return cb("alreadyLoaded", board);
  _api.GetFileForRank(*board, rank, isGlobal, Fetch("GetFileForRank", board, cb));
}

void LeaderboardS3Manager::LoadLeaderboardChunkByScore(std::string_view id, std::int32_t score, bool isGlobal,
                                                       bool forceReload, const OnLoaded& cb) {
  const Board board = GetLeaderboardInstance(id);
  if (!board) return cb("leaderboardNotFound", nullptr);
  if (!forceReload && board->FindChunkForScore(score)) return cb("alreadyLoaded", board);
  _api.GetFileForScore(*board, score, isGlobal, Fetch("GetFileForScore", board, cb));
}

// Returns a callback that downloads the file named in the reply.
SubSystem::OnReply LeaderboardS3Manager::Fetch(const char* method, const Board& board, const OnLoaded& cb) {
  // Copies `board` and `cb`, which are references that may be gone when the reply comes. `method`
  // is copied only as a pointer, so it must be a string literal.
  return InSession([=, this](const std::string& error, const Json& result) {
    if (!error.empty()) {
      engine::log::Error("LeaderboardsS3 {}: {}", method, error);
      return cb(error, board);
    }
    const std::string file = Dot::String("file", result);
    // A missing file is no error, so callers must check the board as well as the error text.
    if (file.empty()) return cb("", nullptr);
    StartRoutine(Download(UrlOf(file), board, cb));
  });
}

// The files may be on another host, but only with HTTPS, so that nobody can change them in transit.
std::string LeaderboardS3Manager::UrlOf(const std::string& file) const {
  // The bucket is either a whole address or a bare name. Bucket "b" and file "f" give the host
  // "b." plus `_storageHost`, and the path "/f".
  const bool isAddress = engine::ContainsText(s3Bucket, "://");
  const std::string url = (isAddress ? s3Bucket : "https://" + s3Bucket + "." + _storageHost) + "/" + file;
  // The slash after the endpoint matters: without it, an endpoint ending in port 80 would also
  // match port 8080.
  return url.starts_with("https://") || url.starts_with(Hub().ApiEndPoint()->Url + "/") ? url : "";
}

// Takes its parameters by value, because the coroutine goes on after its caller has returned.
Coroutines::Routine LeaderboardS3Manager::Download(std::string url, Board board, OnLoaded cb) {
  // 1,048,576 bytes. A larger file is not parsed and ends as "failedToParse".
  constexpr std::size_t kMaxBytes = 1 << 20;
  const int session = Hub().Session();
  Json file;
  if (const Cache::Request request = Cache::LoadFromCacheOrDownload(url)) {
    co_await engine::Done(request);
    if (request->IsOk() && request->Body().size() <= kMaxBytes) file = JSON::Parse(request->Text());
  }
  // The player may have logged out or changed during the wait. In that case, `cb` is not called at
  // all.
  if (session != Hub().Session()) co_return;
  if (!file.IsTable()) {
    engine::log::Error("LeaderboardsS3 downloadLeaderboardFile: no ranking at \"{}\"", url);
    co_return cb("failedToParse", nullptr);
  }
  // Makes room before adding: with a limit of 1 and one chunk cached, 1 >= 1 holds, and the old
  // chunk goes first.
  if (const std::size_t count = countAllLeaderboardChunks(); count >= maxChunksCached) {
    engine::log::Info("Max chunks cached! {}", count);
    removeOldestChunk();
  }
  board->AddChunk(LeaderboardS3Chunk(file));
  cb("", board);
}

void LeaderboardS3Manager::GetScoresByUserIds(const std::string& setId, const std::vector<Id>& ids,
                                              const LeaderboardS3::Callback& cb) {
  _api.GetScoresByUserIds(setId, ids, InSession([cb](const std::string& error, const Json& result) {
                            if (!error.empty()) engine::log::Error("LeaderboardsS3 GetScoresByUserIds: {}", error);
                            cb(error, Dot::List<LeaderboardS3Entry>("scores", result));
                          }));
}

// ---- Cache

std::size_t LeaderboardS3Manager::countAllLeaderboardChunks() const {
  std::size_t count = 0;
  for (const Board& board : _leaderboards) count += board->ChunkCount();
  return count;
}

void LeaderboardS3Manager::removeOldestChunk() {
  const LeaderboardS3Chunk* oldest = nullptr;
  LeaderboardS3* owner = nullptr;
  for (const Board& board : _leaderboards) {
    const LeaderboardS3Chunk* chunk = board->OldestChunk();
    // Skips boards without chunks. If two chunks have the same timestamp, the one found first is
    // kept as the oldest.
    if (!chunk || (oldest && oldest->timestamp <= chunk->timestamp)) continue;
    oldest = chunk;
    owner = board.get();
  }
  if (oldest) owner->UncacheChunk(*oldest);
}

// Rankings within an alliance no longer fit once the player has left it. The boards themselves
// stay, as do the chunks of other groupings.
void LeaderboardS3Manager::ClearAllAllianceLeaderboards(const std::shared_ptr<Alliance>&) {
  for (const Board& board : _leaderboards) {
    if (board->grouping == LeaderboardS3::Grouping::Alliance) board->ClearData();
  }
}

}  // namespace Hux::Zentro
