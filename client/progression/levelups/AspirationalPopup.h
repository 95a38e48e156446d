#pragma once

#include <memory>

struct BuildingData;

// Shows what each level of a building unlocks, past and future ones.
struct AspirationalPopup {
  static void Open(const std::shared_ptr<BuildingData>& building);
};
