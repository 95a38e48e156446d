#pragma once

// The arrows that point at what the player should tap next.
struct CalloutUI {
  static void HidePointers() {}  // so that none stays over a screen that opens; there are none yet
};
