#pragma once

// Loading screen of the viewer of units. It does nothing, because the viewer opens without delay.
struct ZooLoader {
  static bool IsShowing() { return false; }
  static void Show() {}
  static void Hide() {}
};
