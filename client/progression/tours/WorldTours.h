#pragma once

#include "client/progression/tours/BTBehavior.h"
#include "client/ui/items/ItemSourceInfo.h"

// Leads to the nearest match on the map for the search in `sourceInfo`. Shows a message if nothing is found, or if
// `sourceInfo` has a message instead of a search.
struct BT_WorldFindTour : BTSelector {
  explicit BT_WorldFindTour(const ItemSourceInfo& sourceInfo);
};

// Leads to a free hex near the leader of the player's alliance, and to the button that moves the base there.
struct BT_FindHexNearAllianceLeaderTour : BTSelector {
  explicit BT_FindHexNearAllianceLeaderTour(const ItemSourceInfo& sourceInfo);
};
