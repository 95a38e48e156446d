#include "client/army/ArmyUtils.h"

CommanderData::Deck* ArmyUtils::GetDeck(CommanderData& commander, std::int32_t index) {
  return index >= 0 && index < std::ssize(commander.decks) ? &commander.decks[index] : nullptr;
}

bool ArmyUtils::SetArmySlotId(CommanderData& commander, std::int32_t index, std::int32_t slotIndex,
                              std::string unitId) {
  CommanderData::Deck* deck = GetDeck(commander, index);
  if (!deck || slotIndex < 0 || slotIndex >= std::ssize(*deck)) return false;
  (*deck)[slotIndex] = std::move(unitId);
  return true;
}
