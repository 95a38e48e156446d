#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/sdk/hub/Manager.h"

namespace Hux::Zentro {

// Reports scores to numbered leaderboards.
class LeaderboardManager : public Manager {
 public:
  enum class UpdateType { Set = 0, Max = 1, Min = 2, Inc = 3, Dec = 4 };  // how the new score changes the old one

  // Sends a score. Ignores the reply, so failures go unnoticed. `context` may be empty.
  void ReportScore(std::int32_t leaderboardId, const std::string& context, UpdateType update, std::int32_t score,
                   const std::vector<std::string>& info);

  void Initialize(const Config&) override {}
};

}  // namespace Hux::Zentro
