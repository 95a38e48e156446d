#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/data/Id.h"
#include "client/core/runtime/Action.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

class LeaderboardS3;

// Asks the backend for the names of leaderboard files. Callbacks get an error, or "" and the reply.
class LeaderboardS3Api {
 public:
  using Callback = Action<const std::string&, const engine::Json&>;

  // Asks which "file" contains this rank or score. The reply names none if nobody has this rank or score yet.
  void GetFileForRank(const LeaderboardS3& board, std::int32_t rank, bool isGlobal, const Callback& cb) const {
    GetFile("rank", board, rank, isGlobal, cb);
  }
  void GetFileForScore(const LeaderboardS3& board, std::int32_t score, bool isGlobal, const Callback& cb) const {
    GetFile("score", board, score, isGlobal, cb);
  }
  void GetScoresByUserIds(const std::string& setId, const std::vector<Id>& ids, const Callback& cb) const;
  void Debug_ForceLeaderboardUpdate(const std::string& cid) const;  // makes the backend rewrite this continent's files

 private:
  void GetFile(std::string_view by, const LeaderboardS3& board, std::int32_t value, bool isGlobal,
               const Callback& cb) const;
};

}  // namespace Hux::Zentro
