#pragma once

#include <cstdint>

#include "client/core/data/Id.h"
#include "client/social/AllianceUtils.h"

enum class PlayerOnlineStatus : std::int32_t { Secret, Offline, Online };

// Whether other players are online. That is known of members of the player's alliance only.
struct PlayerOnlineHelper {
  static PlayerOnlineStatus GetOnlineStatus(const Hux::Zentro::Id& /*uid*/) { return PlayerOnlineStatus::Secret; }
  static int GetAllianceMemberOnlineCount() { return AllianceUtils::GetLocalAlliance() ? 1 : 0; }  // the player himself
};
