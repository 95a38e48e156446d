#pragma once

#include <memory>

#include "client/progression/tours/BTBehavior.h"

struct BuildingData;

// Leads to a locked building, and to the button that unlocks it.
struct BT_UnlockTour : BTSequence {
  explicit BT_UnlockTour(const std::shared_ptr<BuildingData>& building);
};
