/*
 * Turns questions about leaderboards into backend requests and hands the caller's callback to the
 * endpoint. Requests that can't be answered fail at once through the same callback, so it may run
 * before the method returns.
 */
#include "client/sdk/events/LeaderboardS3Api.h"

#include <fmt/format.h>

#include "client/sdk/events/LeaderboardS3.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/sdk/social/AlliancesManager.h"
#include "engine/core/Log.h"

namespace Hux::Zentro {

// Goes out as `api` with each request here.
static constexpr int kBoardsVersion = 1;

// Returns the region whose leaderboard the player sees.
static std::string RegionFor(const LeaderboardS3& board) {
  // An alliance board uses the alliance's region. Without an alliance, the player's own region
  // stands in, and without a player it is empty.
  const AlliancesManager* alliances = AlliancesManager::Instance();
  const Alliance* alliance = alliances ? alliances->DB.currentAlliance.get() : nullptr;
  if (board.IsAllianceLeaderboard() && alliance) return alliance->geo;
  const User* user = Hub::Instance()->LoginManager->LocalUser();
  return user ? user->GeoJoined : "";
}

void LeaderboardS3Api::GetFile(std::string_view by, const LeaderboardS3& board, std::int32_t value, bool isGlobal,
                               const Callback& cb) const {
  using Grouping = LeaderboardS3::Grouping;
  // Rank 1 of the set "pcs" gives "/leaderboardss3/file-for-rank/pcs/1"; a regional board appends
  // its region.
  std::string path = fmt::format("/leaderboardss3/file-for-{}/{}/{}", by, board.setId, value);
  if (board.grouping == Grouping::Regional) {
    path += "/" + RegionFor(board);
  } else if (board.grouping != Grouping::Global && board.grouping != Grouping::Continent) {
    // Friends, Alliance and Unknown end here without a request.
    return cb("no files for this grouping", {});
  }
  const User* user = Hub::Instance()->LoginManager->LocalUser();
  // Global and Continent boards share a path, so `cid` alone selects the continent. Without a
  // player, the request falls back to "global".
  const std::string cid = isGlobal || !user ? "global" : user->Cid;
  Hub::Instance()->ApiEndPoint()->Get(path, {{"api", kBoardsVersion}, {"cid", cid}}, cb);
}

void LeaderboardS3Api::GetScoresByUserIds(const std::string& setId, const std::vector<Id>& ids,
                                          const Callback& cb) const {
  if (setId.empty() || ids.empty()) return cb("invalid params", {});
  Hub::Instance()->ApiEndPoint()->Post("/leaderboardss3/get-scores-by-userids",
                                       {{"api", kBoardsVersion}, {"setId", setId}, {"ids", ids}}, cb);
}

void LeaderboardS3Api::Debug_ForceLeaderboardUpdate(const std::string& cid) const {
  Hub::Instance()->ApiEndPoint()->Post(
      "/leaderboardss3/forceupdate", {{"api", kBoardsVersion}, {"cid", cid}},
      [](const std::string&) { engine::log::Info("Debug_ForceLeaderboardUpdate done"); });
}

}  // namespace Hux::Zentro
