#pragma once

#include <cstdint>

#include "client/core/data/Id.h"

enum class PlayerOnlineStatus : std::int32_t { Secret, Offline, Online };

// Tells whether players are online, by the time at which they were last active.
struct PlayerOnlineHelper {
  static PlayerOnlineStatus GetOnlineStatus(Hux::Zentro::Id uid);  // known only for members of the player's alliance
  static int GetAllianceMemberOnlineCount();                       // including the local player
};
