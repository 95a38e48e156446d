#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

// What may stand in a deck, which has a unit in each slot, or none.
struct DeckRules {
  enum class TransferResult { Success, MaxUniqueUnits, NotEnoughInInventory, Headroom, CannotSwapForSame };
  using Units = std::span<const std::string>;

  // Whether a unit may take the place of what is in a slot. Its rating says how many of it one army may have.
  static TransferResult CanReplaceSlot(Units units, std::int32_t slotIndex, std::string_view unitId);
  static bool CanAdd(std::string_view unitId, Units units, std::int32_t unitCount);
  static std::int32_t GetUnitsOfType(Units units, std::string_view unitId);
};
