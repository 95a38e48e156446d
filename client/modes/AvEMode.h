#pragma once

namespace WylGameplay {

// The game's mode in which an alliance fights together.
class AvEMode {
 public:
  static inline bool Ready = false;  // all that it shows is there
};

}  // namespace WylGameplay
