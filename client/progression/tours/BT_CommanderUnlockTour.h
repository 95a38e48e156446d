#pragma once

#include <string>

// What follows when the player has unlocked a commander: all windows have closed, and he finds himself before what he has
// won.
struct BT_CommanderUnlockTour {
  static void Start(const std::string& commanderId);
};
