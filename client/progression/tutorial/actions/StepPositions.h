#pragma once

#include <initializer_list>
#include <optional>
#include <utility>

#include "client/rules/world/HexUtils.h"

class NUEStore;
class SkyreaverRoostBehaviour;

// Positions that the tutorial uses. On its island they have fixed offsets from the player's base or the sacred site,
// which are not part of the rules. A `Path` is a number of hexes in one direction, then in the next.
struct StepPositions {
  using Path = std::initializer_list<std::pair<HexDir, int>>;

  static HexPos Walk(HexPos from, Path path);
  static std::optional<HexPos> FromHome(const NUEStore& store, Path path);        // nothing if the player has no base
  static std::optional<HexPos> FromSacredSite(const NUEStore& store, Path path);  // nothing outside the tutorial island
  static std::optional<HexPos> BossPosition(const NUEStore& store) {
    return FromSacredSite(store, {{HexDir::SouthEast, 4}, {HexDir::SouthWest, 3}});
  }

  static SkyreaverRoostBehaviour* FindRoost(int index);  // returns a roost of the home base, or null
  static void ShowHiddenCommanders(NUEStore& store);     // also removes the army that only the tutorial displays
};
