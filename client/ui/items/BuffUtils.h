#pragma once

#include <cstdint>
#include <string_view>

// The bonuses that the player has now: those that the buildings of his home base give.
struct BuffUtils {
  // What those of an id add to a value; 0 without any.
  static std::int32_t GetBuffAmount(std::string_view buffId, std::int32_t value);

  // An amount with what the player's buffs of this kind add to it: none does yet.
  static std::int32_t GetBuffedAmount(std::string_view /*buffType*/, std::string_view /*group*/,
                                      std::string_view /*filterType*/, std::string_view /*filter*/,
                                      std::int32_t amount) {
    return amount;
  }
  static std::int32_t GetBuffedBuildingCapacity(std::string_view /*buildingType*/, std::int32_t amount) {
    return amount;
  }
};
