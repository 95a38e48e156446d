#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Reads the leaderboards, which the backend publishes as files.
class LeaderboardS3Manager : public AutoRefreshingShell {
 public:
  LeaderboardS3Manager() : AutoRefreshingShell("leaderboardS3", 1) {}
};

}  // namespace Hux::Zentro
