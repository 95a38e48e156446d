#pragma once

// Tells the player of what he has reached, each with a screen that appears when nothing else is open.
struct CelebrationManager {
  static void Init();                  // levels are celebrated from now on
  static void DisplayNewArmyScreen();  // one more army can march
};
