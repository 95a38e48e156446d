#pragma once

#include <cstdint>

#include "client/core/runtime/Action.h"

namespace Hux::Zentro {

struct GameStoreConfig {
  Action<std::int64_t> JumpToGift;  // where a link to a gift leads, which has that id
};

}  // namespace Hux::Zentro
