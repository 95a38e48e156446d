#include "client/sdk/events/LeaderboardS3Manager.h"

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "engine/assets/WebRequest.h"

namespace Hux::Zentro {

void LeaderboardS3Manager::OnData(const Json& data, Action<bool> callback) {
  s3Bucket = Dot::String("s3Bucket", data);
  Boards boards;
  for (const Json& each : data["leaderboards"].Items()) {
    if (auto board = std::make_shared<LeaderboardS3>(each); board->IsValid()) boards.push_back(std::move(board));
  }
  if (!boards.empty()) _leaderboards = std::move(boards);
  callback(true);
}

void LeaderboardS3Manager::Disconnect(bool isLogout) {
  AutoRefreshingManager::Disconnect(isLogout);
  _leaderboards.clear();
}

static Coroutines::Routine Download(std::string url, Action<const std::string&, const engine::Json&> callback) {
  const auto request = engine::WebRequest::Send({.url = std::move(url)});
  co_await Done(request);
  const engine::Json file = request->IsOk() ? JSON::Parse(request->Text()) : engine::Json();
  callback(file.IsTable() ? "" : "failedToParse", file);
}

void LeaderboardS3Manager::Fetch(const std::string& path, bool isGlobal,
                                 Action<const std::string&, const Json&> callback) {
  const User* user = Hub().LoginManager->LocalUser();
  const std::string cid = isGlobal || !user ? "global" : user->Cid;
  const auto onNamed = [this, callback = std::move(callback)](const std::string& error, const Json& reply) {
    const std::string file = Dot::String("file", reply);
    if (!error.empty() || file.empty()) return callback(error, {});
    StartRoutine(Download(s3Bucket + "/" + file, callback));
  };
  Hub().ApiEndPoint()->Get(path, {{"api", 1}, {"cid", cid}}, InSession(onNamed));
}

}  // namespace Hux::Zentro
