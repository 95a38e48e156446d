#pragma once

#include <memory>
#include <string>

#include "client/progression/tours/BTBehavior.h"

struct BuildingData;

// To the card of a unit, in the building where units are trained.
class BT_UnitTour : public BTSelector {
 public:
  explicit BT_UnitTour(std::string unitId);
  static bool IsViewingMatchingUI();  // the cards of all units

  const std::string UnitId;
  const std::shared_ptr<BuildingData> Building;  // null: there is none
};
