#pragma once

#include <memory>

#include "client/progression/tours/BTBehavior.h"

struct BuildingData;

// To a building that is still locked, and to the button that opens it.
struct BT_UnlockTour : BTSequence {
  explicit BT_UnlockTour(const std::shared_ptr<BuildingData>& building);
};
