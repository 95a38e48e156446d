#pragma once

#include <string>

#include "client/core/runtime/Action.h"

namespace Hux::Zentro {

struct LeaderboardS3Config {
  std::string StorageHost;        // host of buckets that the backend gives without a URL: "storage.example.com"
  Action<> JumpToLeaderboardsS3;  // what the link "/leaderboards" does, if anything
};

}  // namespace Hux::Zentro
