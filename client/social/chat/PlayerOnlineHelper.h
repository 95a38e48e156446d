#pragma once

#include <cstdint>

#include "client/core/data/Id.h"

enum class PlayerOnlineStatus : std::int32_t { Secret, Offline, Online };

// Whether other players are online. That is known of members of the player's alliance only.
struct PlayerOnlineHelper {
  static PlayerOnlineStatus GetOnlineStatus(Hux::Zentro::Id uid);
  static int GetAllianceMemberOnlineCount();  // with the player himself
};
