/*
 * Reads and edits commanders' decks and looks up the player's commanders and decks by id for
 * display. SetArmySlotId gets its deck from GetDeck, so the deck index is checked there and only
 * the slot is left to check. The display methods also give a usable result when the commander is
 * not found.
 */
#include "client/army/ArmyUtils.h"

#include "client/army/commanders/CommanderUtils.h"
#include "client/session/LocalPlayerUtils.h"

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

std::vector<CommanderData::Deck> ArmyUtils::GetArmiesForDisplay(std::string_view commanderId) {
  const auto commander = CommanderUtils::GetCommanderData(commanderId);
  // The decks are returned by value, so changes to the result do not reach the commander.
  return commander ? commander->decks : std::vector<CommanderData::Deck>();
}

std::vector<std::string> ArmyUtils::GetDecksIdsForDisplay(std::string_view commanderId) {
  const auto commander = CommanderUtils::GetCommanderData(commanderId);
  std::vector<std::string> ids;
  // Three decks give "0", "1" and "2"; an unknown commander skips the loop and gets the default
  // id.
  for (std::int32_t i = 0; commander && i < GetNumArmies(*commander); ++i) ids.push_back(std::to_string(i));
  if (ids.empty()) ids.emplace_back(DefaultArmyId);
  return ids;
}

ArmyUtils::TransferResult ArmyUtils::CanReplaceSlot(std::string_view commanderId, std::string_view armyId,
                                                    std::int32_t slotIndex, std::string_view unitId) {
  const auto* deck = LocalPlayerUtils::GetDeck(commanderId, armyId);
  return CanReplaceSlot(deck ? Units(*deck) : Units(), slotIndex, unitId);
}
