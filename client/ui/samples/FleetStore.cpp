/*
 * Turns fleet actions into new states. The constructor registers one handler for each action, and
 * both handlers go through Change, which copies the state, edits one ship and sets the copy.
 */
#include "client/ui/samples/FleetStore.h"

#include <algorithm>

#include "engine/core/Find.h"

namespace Hux::Samples {

const Ship* FleetState::Find(int id) const { return engine::Find(ships, id, &Ship::id); }

FleetStore::FleetStore() {
  RegisterHandler(&FleetStore::OnCrewHired);
  RegisterHandler(&FleetStore::OnShipRenamed);
}

void FleetStore::OnCrewHired(const CrewHired& action) {
  // With 20 berths, 12 + 1 gives 13, 20 + 1 stays 20 and 0 - 1 stays 0.
  Change(action.ship, [&](Ship& ship) { ship.crew = std::clamp(ship.crew + action.count, 0, ship.berths); });
}

void FleetStore::OnShipRenamed(const ShipRenamed& action) {
  Change(action.ship, [&](Ship& ship) { ship.name = action.name; });
}

void FleetStore::Change(int id, const auto& change) {
  FleetState newState = *GetState();
  Ship* ship = engine::Find(newState.ships, id, &Ship::id);
  // An unknown id leaves before SetState, so no new state is set.
  if (!ship) return;
  change(*ship);
  SetState(std::move(newState));
}

}  // namespace Hux::Samples
