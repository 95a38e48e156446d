#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/core/data/Id.h"

namespace Hux::Zentro {

// Times are in seconds.
struct AllianceMember {
  Id uid;
  std::int32_t joinTime = 0;
  std::vector<std::string> entitlements = {};  // what the member's rank allows
};

struct Alliance {
  Id aid;
  std::int32_t creationTime = 0;
  std::vector<AllianceMember> members;
  std::int32_t xp = 0;
  std::vector<std::string> elderspires = {};  // the homes that it has claimed, by their ids on the map

  const AllianceMember* GetLocalMember() const;  // the player of this device; null when he is none
};

}  // namespace Hux::Zentro
