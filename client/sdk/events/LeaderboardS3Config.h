#pragma once

#include <string>

#include "client/core/runtime/Action.h"

namespace Hux::Zentro {

struct LeaderboardS3Config {
  std::string StorageHost;        // where buckets lie that the backend names without an address: "storage.example.com"
  Action<> JumpToLeaderboardsS3;  // what the link "/leaderboards" does, if anything
};

}  // namespace Hux::Zentro
