#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/events/LeaderboardS3.h"
#include "client/sdk/events/LeaderboardS3Api.h"
#include "client/sdk/hub/AutoRefreshingManager.h"

namespace Hux::Zentro {

struct Alliance;

// Holds the leaderboards, and downloads the files in which the backend publishes them. Caches only a few files at a
// time.
class LeaderboardS3Manager : public AutoRefreshingManager {
 public:
  using Board = std::shared_ptr<LeaderboardS3>;
  using Boards = std::vector<Board>;
  // An error, or "" and the board with its new chunk. The board is null if the backend has no such file.
  using OnLoaded = Action<const std::string&, const Board&>;

  LeaderboardS3Manager() : AutoRefreshingManager("leaderboardS3", 1) {}

  const Boards& Leaderboards() const { return _leaderboards; }
  Board GetLeaderboardInstance(std::string_view id) const;  // null if unknown

  // Downloads the file that contains this rank or score. If it is already cached, fails with "alreadyLoaded", unless
  // `forceReload` is set.
  void LoadLeaderboardChunkByRank(std::string_view id, std::int32_t rank, bool isGlobal, bool forceReload,
                                  const OnLoaded& cb);
  void LoadLeaderboardChunkByScore(std::string_view id, std::int32_t score, bool isGlobal, bool forceReload,
                                   const OnLoaded& cb);
  void GetScoresByUserIds(const std::string& setId, const std::vector<Id>& ids, const LeaderboardS3::Callback& cb);
  void Debug_ForceLeaderboardUpdate(const std::string& cid) { _api.Debug_ForceLeaderboardUpdate(cid); }

  void Initialize(const Config& config) override;
  void OnData(const Json& data, Action<bool> callback) override;
  void Disconnect(bool isLogout) override;
  bool Optional() const override { return true; }

 private:
  OnReply Fetch(const char* method, const Board& board, const OnLoaded& cb);
  Coroutines::Routine Download(std::string url, Board board, OnLoaded cb);
  std::string UrlOf(const std::string& file) const;  // empty if the file's host is not allowed
  std::size_t countAllLeaderboardChunks() const;
  void removeOldestChunk();
  void ClearAllAllianceLeaderboards(const std::shared_ptr<Alliance>& alliance);

  std::string s3Bucket, _storageHost;
  Boards _leaderboards;
  LeaderboardS3Api _api;
  std::size_t maxChunksCached = 0;
};

}  // namespace Hux::Zentro
