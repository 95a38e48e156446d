#pragma once

#include <cstdint>
#include <memory>

struct BuildingData;

// Screens that several places open.
struct PromptUtils {
  static void ShowInventoryPopup(const std::shared_ptr<BuildingData>& building);  // what the player has, from his storage
  static void ShowPlayerContextMenu(std::int64_t uid);  // what can be done with a player: nothing yet
};
