#pragma once

#include "client/progression/tours/BTBehavior.h"
#include "client/ui/items/ItemSourceInfo.h"

// To the nearest thing on the map that the source searches for. Where there is none the player is told, or reads the
// message that the source has in place of a search.
struct BT_WorldFindTour : BTSelector {
  explicit BT_WorldFindTour(const ItemSourceInfo& sourceInfo);
};

// To a free place near the leader of the player's alliance, and to the button that moves his base there.
struct BT_FindHexNearAllianceLeaderTour : BTSelector {
  explicit BT_FindHexNearAllianceLeaderTour(const ItemSourceInfo& sourceInfo);
};
