#pragma once

#include <initializer_list>
#include <optional>
#include <utility>

#include "client/rules/world/HexUtils.h"

class NUEStore;
class SkyreaverRoostBehaviour;

// Where things stand for the tutorial. On its island they lie at fixed ways from the player's base and from the sacred
// site, which no row tells: so many hexes in one direction, then in the next.
struct StepPlaces {
  using Way = std::initializer_list<std::pair<HexDir, int>>;

  static HexPos Walk(HexPos from, Way way);
  static std::optional<HexPos> FromHome(const NUEStore& store, Way way);        // nothing where the player has no base
  static std::optional<HexPos> FromSacredSite(const NUEStore& store, Way way);  // nothing on another map
  static std::optional<HexPos> Boss(const NUEStore& store) {
    return FromSacredSite(store, {{HexDir::SouthEast, 4}, {HexDir::SouthWest, 3}});
  }

  static SkyreaverRoostBehaviour* Perch(int index);  // of the town; or null

  static void ShowAll(NUEStore& store);  // whom the map has hidden, and nobody who is not there
};
