#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

// Which units a deck may contain. Each slot holds a unit or is empty.
struct DeckRules {
  enum class TransferResult { Success, MaxUniqueUnits, NotEnoughInInventory, Headroom, CannotSwapForSame };
  using Units = std::span<const std::string>;

  // Returns whether a unit may replace what is in a slot. The unit's rating limits how many copies an army may have.
  static TransferResult CanReplaceSlot(Units units, std::int32_t slotIndex, std::string_view unitId);
  static bool CanAdd(std::string_view unitId, Units units, std::int32_t unitCount);
  static std::int32_t GetUnitsOfType(Units units, std::string_view unitId);
};
