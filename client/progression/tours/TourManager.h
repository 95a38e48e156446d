#pragma once

struct ItemSourceInfo;
struct LocationInfo;

// Leads the player to where he can do what he wants to do next.
class TourManager {
 public:
  static TourManager& Instance() {
    static TourManager instance;
    return instance;
  }
  bool HasTour() const { return false; }  // whether one runs now; the ways there are still end at once
  void HidePreviousPointer() {}

  bool GoThere(const LocationInfo& location);  // false: there is no way to such a thing
  void GoThere(const ItemSourceInfo& source);
};
