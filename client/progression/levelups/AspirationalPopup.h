#pragma once

#include <memory>

struct BuildingData;

// Shows what the levels of a building bring, those that are reached and those ahead.
struct AspirationalPopup {
  static void Open(const std::shared_ptr<BuildingData>& building);
};
