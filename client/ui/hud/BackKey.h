#pragma once

#include <vector>

#include "engine/core/Log.h"

// What the back key gives up when there is no window for it to close. Who lets the player begin something in the scene
// enters here how it ends:
//
//   const BackKey placement(&BuildingPlacementButtons::GiveUp);
//
// Where nothing was begun the key asks whether to leave the game.
class BackKey {
 public:
  using Handler = bool (*)();  // whether there was something to give up

  explicit BackKey(Handler handler) { All().push_back(handler); }

  static bool GiveUp() {
    bool wasAny = false;
    for (const Handler handler : All()) {
      engine::Guarded("what the back key gives up", [&] { wasAny |= handler(); });
    }
    return wasAny;
  }

 private:
  static std::vector<Handler>& All() {
    static std::vector<Handler> all;
    return all;
  }
};
