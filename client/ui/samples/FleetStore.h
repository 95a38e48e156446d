/*
 * Defines the fleet's state, the actions that change it and the store that handles them. Windows
 * send an action with a ship's id, and the store answers with a whole new FleetState.
 */
#pragma once

#include <string>
#include <vector>

#include "client/ui/view/Store.h"

// The store that FleetPopup, ShipPopup and RenameShipModal share.
namespace Hux::Samples {

struct Ship {
  int id = 0;
  std::string name, cargo, cargoIcon;
  int crew = 0;
  // Upper limit for crew, which the store keeps between 0 and this.
  int berths = 0;
};

struct FleetState {
  std::vector<Ship> ships = {
      {1, "Heron", "Grain", "icn_food_01", 12, 20},        {2, "Long Tide", "Iron", "icn_metal_01", 8, 40},
      {3, "Sparrow", "Timber", "icn_wood_01", 4, 6},       {4, "Northwind", "Stone", "icn_stone_01", 31, 40},
      {5, "Patience", "Crystal", "icn_crystal_01", 9, 12}, {6, "Far Cry", "Herbs", "icn_plant_01", 17, 20}};
  // Points into ships, so don't keep it beyond this state.
  const Ship* Find(int id) const;  // null if there is no such ship
};

struct CrewHired {
  int ship = 0;
  int count = 0;  // below 0: dismissed
};
struct ShipRenamed {
  int ship = 0;
  std::string name;
};

class FleetStore : public ReactiveViewLayer::Store<FleetStore, FleetState> {
 public:
  FleetStore();

 private:
  void OnCrewHired(const CrewHired& action);
  void OnShipRenamed(const ShipRenamed& action);
  // A template defined in the .cpp file, so call it only from there.
  void Change(int ship, const auto& change);
};

}  // namespace Hux::Samples
