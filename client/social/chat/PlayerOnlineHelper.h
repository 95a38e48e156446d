#pragma once

#include <cstdint>

#include "client/core/data/Id.h"

enum class PlayerOnlineStatus : std::int32_t { Secret, Offline, Online };

// Tells whether players are online, which is known only for members of the player's alliance.
struct PlayerOnlineHelper {
  static PlayerOnlineStatus GetOnlineStatus(Hux::Zentro::Id uid);
  static int GetAllianceMemberOnlineCount();  // including the local player
};
