#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/sdk/events/LeaderboardS3.h"
#include "client/sdk/hub/AutoRefreshingManager.h"

namespace Hux::Zentro {

// Knows the rankings, and fetches the files in which the backend publishes them.
class LeaderboardS3Manager : public AutoRefreshingManager {
 public:
  using Boards = std::vector<std::shared_ptr<LeaderboardS3>>;

  LeaderboardS3Manager() : AutoRefreshingManager("leaderboardS3", 1) {}

  const Boards& Leaderboards() const { return _leaderboards; }

  // The file that the backend names at that path; null when there is none.
  void Fetch(const std::string& path, bool isGlobal, Action<const std::string&, const Json&> callback);

  void OnData(const Json& data, Action<bool> callback) override;
  void Disconnect(bool isLogout) override;
  bool Optional() const override { return true; }

 private:
  std::string s3Bucket;  // the address below which they lie
  Boards _leaderboards;
};

}  // namespace Hux::Zentro
