#pragma once

#include <vector>

#include "engine/core/Log.h"

// What the back key cancels when there is no window to close. Anything that the player can begin in a scene registers
// how to end it:
//
//   const BackKey placement(&BuildingPlacementButtons::GiveUp);
//
// If there is nothing to cancel, the key asks whether to leave the game.
class BackKey {
 public:
  using Handler = bool (*)();  // returns whether there was something to cancel

  explicit BackKey(Handler handler) { All().push_back(handler); }

  static bool GiveUp() {
    bool wasAny = false;
    for (const Handler handler : All()) {
      engine::Guarded("a BackKey handler", [&] { wasAny |= handler(); });
    }
    return wasAny;
  }

 private:
  static std::vector<Handler>& All() {
    static std::vector<Handler> all;
    return all;
  }
};
