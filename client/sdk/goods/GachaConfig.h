#pragma once

#include <cstdint>

#include "client/core/runtime/Action.h"

namespace Hux::Zentro {

struct GachaBox;

// Callbacks that open the screens for links to gacha chests. Without callbacks, the links only claim free draws.
struct GachaConfig {
  Action<const GachaBox&, std::int32_t> JumpToPick;  // a chest, and how many tokens the player has for it
  Action<const GachaBox*> JumpToStore;               // null: show all chests
};

}  // namespace Hux::Zentro
