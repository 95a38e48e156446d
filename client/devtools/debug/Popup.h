#pragma once

#include <string>
#include <vector>

#include "engine/core/Math.h"

// A drop-down list for developer tools.
class Popup {
 public:
  // Draws a button. Pressing it opens the list; the next release closes it, makes `listEntry` the index of the entry
  // below the mouse, if there is one, and returns true. `position` is in pixels from the upper left corner of the
  // screen. Call this in every frame with the same variables.
  static bool List(const engine::Rect& position, bool& showList, int& listEntry, const std::string& buttonContent,
                   const std::vector<std::string>& listContent);
};
