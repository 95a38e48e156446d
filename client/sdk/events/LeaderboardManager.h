#pragma once

#include "client/sdk/hub/Manager.h"

namespace Hux::Zentro {

// Reports scores to numbered leaderboards.
class LeaderboardManager : public Manager {
 public:
  void Initialize(const Config&) override {}
};

}  // namespace Hux::Zentro
