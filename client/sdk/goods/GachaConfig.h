#pragma once

#include <cstdint>

#include "client/core/runtime/Action.h"

namespace Hux::Zentro {

struct GachaBox;

// Where links to chests lead. Without these they only claim what is free.
struct GachaConfig {
  Action<const GachaBox&, std::int32_t> JumpToPick;  // a chest, and how many tokens the player has for it
  Action<const GachaBox*> JumpToStore;               // null: to all of them
};

}  // namespace Hux::Zentro
