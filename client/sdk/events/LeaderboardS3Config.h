#pragma once

#include <string>

#include "client/core/runtime/Action.h"

namespace Hux::Zentro {

struct LeaderboardS3Config {
  std::string StorageHost;        // host of the files if the backend names only a bucket: "storage.example.com"
  Action<> JumpToLeaderboardsS3;  // what the link "/leaderboards" does, if anything
};

}  // namespace Hux::Zentro
