#pragma once

#include <cstdint>

#include "client/core/runtime/Action.h"

namespace Hux::Zentro {

struct GachaBox;

// Opens the screens that links to chests lead to. If these are empty, such links only claim free draws.
struct GachaConfig {
  Action<const GachaBox&, std::int32_t> JumpToPick;  // a chest, and how many tokens the player has for it
  Action<const GachaBox*> JumpToStore;               // null: show all chests
};

}  // namespace Hux::Zentro
