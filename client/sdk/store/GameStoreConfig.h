#pragma once

#include <cstdint>

#include "client/core/runtime/Action.h"

namespace Hux::Zentro {

struct GameStoreConfig {
  Action<std::int64_t> JumpToGift;  // called for links to gifts, with the id of the player in the link
};

}  // namespace Hux::Zentro
