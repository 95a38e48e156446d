#pragma once

namespace WylGameplay {

// The game's mode of the world map.
class WorldMode {
 public:
  static inline bool Ready = false;  // all that it shows is there
};

}  // namespace WylGameplay
