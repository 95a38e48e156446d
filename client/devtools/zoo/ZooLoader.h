#pragma once

// Covers the screen while the viewer of units comes.
struct ZooLoader {
  static void Show() {}
  static void Hide() {}
};
