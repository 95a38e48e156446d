#pragma once

// Covers the screen while the viewer of units comes. It comes at once, so that nothing has to.
struct ZooLoader {
  static bool IsShowing() { return false; }
  static void Show() {}
  static void Hide() {}
};
