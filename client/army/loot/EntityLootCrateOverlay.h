/*
 * Maps a loot quality to the path of a crate prefab, with a separate one for no loot.
 */
#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>

// Crates that show the quality of an entity's loot on the map.
struct EntityLootCrateOverlay {
  static constexpr std::array sQualityPrefabLookup{
      "UI/SharedComponents/Widgets/ui_lootCrate_01_pre", "UI/SharedComponents/Widgets/ui_lootCrate_02_pre",
      "UI/SharedComponents/Widgets/ui_lootCrate_03_pre", "UI/SharedComponents/Widgets/ui_lootCrate_04_pre",
      "UI/SharedComponents/Widgets/ui_lootCrate_05_pre", "UI/SharedComponents/Widgets/ui_lootCrate_06_pre",
      "UI/SharedComponents/Widgets/ui_lootCrate_07_pre"};
  static constexpr const char* sEmptyPrefabLookup = "UI/SharedComponents/Widgets/ui_lootCrate_empty_pre";

  static constexpr const char* GetPrefab(std::int32_t quality) {  // below 1: no loot
    // Tested before the cast, since 0 would make the index below wrap around.
    if (quality < 1) return sEmptyPrefabLookup;
    // Quality 1 takes index 0 and 7 takes index 6; 9 is capped at 7 and also takes index 6.
    return sQualityPrefabLookup[std::min(static_cast<std::size_t>(quality), sQualityPrefabLookup.size()) - 1];
  }
};
