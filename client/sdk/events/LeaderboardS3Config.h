#pragma once

#include <string>

#include "client/core/runtime/Action.h"

namespace Hux::Zentro {

struct LeaderboardS3Config {
  std::string StorageHost;        // "storage.example.com"; used if the backend names a bucket instead of a URL
  Action<> JumpToLeaderboardsS3;  // what the link "/leaderboards" does, if anything
};

}  // namespace Hux::Zentro
