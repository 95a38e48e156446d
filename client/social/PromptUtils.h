#pragma once

#include <memory>

struct BuildingData;

// Screens that several places open.
struct PromptUtils {
  static void ShowInventoryPopup(const std::shared_ptr<BuildingData>& building);  // what the player has, from his storage
};
