#pragma once

#include <cstdint>
#include <string>

#include "client/army/commanders/CommanderData.h"

// Decks of commanders, by their numbers.
struct ArmyUtils {
  static CommanderData::Deck* GetDeck(CommanderData& commander, std::int32_t index);  // null when there is none
  // False when there is no such slot.
  static bool SetArmySlotId(CommanderData& commander, std::int32_t index, std::int32_t slotIndex, std::string unitId);
};
