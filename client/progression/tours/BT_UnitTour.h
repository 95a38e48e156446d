#pragma once

#include <memory>
#include <string>

#include "client/progression/tours/BTBehavior.h"

struct BuildingData;

// Leads to a unit's card in the training grounds.
class BT_UnitTour : public BTSelector {
 public:
  explicit BT_UnitTour(std::string unitId);
  static bool IsViewingMatchingUI();  // whether the window with the cards of all units is open

  const std::string UnitId;
  const std::shared_ptr<BuildingData> Building;  // the training grounds; or null
};
