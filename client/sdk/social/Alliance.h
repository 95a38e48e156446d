#pragma once

#include <cstdint>
#include <vector>

#include "client/core/data/Id.h"

namespace Hux::Zentro {

// Times are in seconds.
struct AllianceMember {
  Id uid;
  std::int32_t joinTime = 0;
};

struct Alliance {
  Id aid;
  std::int32_t creationTime = 0;
  std::vector<AllianceMember> members;

  const AllianceMember* GetLocalMember() const;  // the player of this device; null when he is none
};

}  // namespace Hux::Zentro
