#pragma once

#include "client/kernel/Cog.h"

namespace Wyl::Shared::Managers {

// Follows achievements to their reward.
class AchievementManager : public WylCommon::Cog<AchievementManager> {};

}  // namespace Wyl::Shared::Managers
