#include "client/ui/samples/FleetStore.h"

#include <algorithm>

namespace Hux::Samples {

const Ship* FleetState::Find(int id) const {
  const auto found = std::ranges::find(ships, id, &Ship::id);
  return found == ships.end() ? nullptr : &*found;
}

FleetStore::FleetStore() {
  RegisterHandler(&FleetStore::OnCrewHired);
  RegisterHandler(&FleetStore::OnShipRenamed);
}

void FleetStore::OnCrewHired(const CrewHired& action) {
  Change(action.ship, [&](Ship& ship) { ship.crew = std::clamp(ship.crew + action.count, 0, ship.berths); });
}

void FleetStore::OnShipRenamed(const ShipRenamed& action) {
  Change(action.ship, [&](Ship& ship) { ship.name = action.name; });
}

void FleetStore::Change(int id, const auto& change) {
  FleetState next = *GetState();
  const auto ship = std::ranges::find(next.ships, id, &Ship::id);
  if (ship == next.ships.end()) return;
  change(*ship);
  SetState(std::move(next));
}

}  // namespace Hux::Samples
