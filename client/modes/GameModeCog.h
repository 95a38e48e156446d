#pragma once

#include "client/kernel/IApparatus.h"

namespace WylGameplay {

// Holds the game's modes and moves between them.
class GameModeCog : public WylCommon::Cog<GameModeCog> {
 public:
  explicit GameModeCog(WylCommon::IApparatus&) {}
};

}  // namespace WylGameplay
