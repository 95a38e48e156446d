#pragma once

#include <memory>
#include <string>

#include "client/core/runtime/Action.h"

struct BuildingConfig;
struct BuildingData;
struct ItemSourceInfo;
struct LocationInfo;

// Leads the player to where he can do what he wants to do next: so far to his buildings, commanders and units, to
// the build menu and other screens, to a place on the map, and to the nearest thing of a kind there.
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

 private:
  void GoToBuildingOf(const BuildingConfig& config, bool isNew);
  static void GoToBuilding(const BuildingData& building);
  static void OpenScreen(const std::string& name);  // nothing happens where nobody knows it
  static void OfferBuilding(const std::string& option);  // in the build menu
  void OpenLater(Hux::Action<> open);                    // whoever sends the player there closes what is open
  void OpenNow();

  Hux::Action<> open_;
};
