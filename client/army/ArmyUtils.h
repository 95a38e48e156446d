#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "client/army/commanders/CommanderData.h"

// Decks of commanders, by their numbers. A deck has a unit in each slot, or none.
struct ArmyUtils {
  static constexpr std::int32_t kMaxArmySize = 8;
  static constexpr std::string_view DefaultArmyId = "0";  // the number of a deck as text

  enum class TransferResult { Success, MaxUniqueUnits, NotEnoughInInventory, Headroom, CannotSwapForSame };
  using Units = std::span<const std::string>;

  static std::int32_t GetNumArmies(const CommanderData& commander) {
    return static_cast<std::int32_t>(commander.decks.size());
  }
  static CommanderData::Deck* GetDeck(CommanderData& commander, std::int32_t index);  // null when there is none
  // False when there is no such slot.
  static bool SetArmySlotId(CommanderData& commander, std::int32_t index, std::int32_t slotIndex, std::string unitId);

  // Of a commander whom the player has, by the row of the rules. There is always an id, the default one.
  static std::vector<CommanderData::Deck> GetArmiesForDisplay(std::string_view commanderId);
  static std::vector<std::string> GetDecksIdsForDisplay(std::string_view commanderId);

  // Whether a unit may take the place of what is in a slot. Its rating says how many of it one army may have.
  static TransferResult CanReplaceSlot(std::string_view commanderId, std::string_view armyId, std::int32_t slotIndex,
                                       std::string_view unitId);
  static TransferResult CanReplaceSlot(Units units, std::int32_t slotIndex, std::string_view unitId);
  static bool CanAdd(std::string_view unitId, Units units, std::int32_t unitCount);
  static std::int32_t GetUnitsOfType(Units units, std::string_view unitId);
};
