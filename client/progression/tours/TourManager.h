#pragma once

// Leads the player through the game with arrows and texts.
class TourManager {
 public:
  static TourManager& Instance() {
    static TourManager instance;
    return instance;
  }
  bool HasTour() const { return false; }  // whether one runs now; there are none yet
};
