#pragma once

#include "client/kernel/Cog.h"

namespace Wyl::Shared::Managers {

// Follows achievements to their reward.
class AchievementManager : public WylCommon::Cog<AchievementManager> {
 public:
  // How far something with a prize is: a bundle, one of its goals, or a place in an event.
  enum class State { None, Pending, Running, Claimable, Claimed, NeedsContribution, Inactive };
};

}  // namespace Wyl::Shared::Managers
