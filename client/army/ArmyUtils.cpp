#include "client/army/ArmyUtils.h"

#include <algorithm>
#include <stdexcept>

#include "client/army/commanders/CommanderUtils.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/UnitRows.h"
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
  return commander ? commander->decks : std::vector<CommanderData::Deck>();
}

std::vector<std::string> ArmyUtils::GetDecksIdsForDisplay(std::string_view commanderId) {
  const auto commander = CommanderUtils::GetCommanderData(commanderId);
  std::vector<std::string> ids;
  for (std::int32_t i = 0; commander && i < GetNumArmies(*commander); ++i) ids.push_back(std::to_string(i));
  if (ids.empty()) ids.emplace_back(DefaultArmyId);
  return ids;
}

ArmyUtils::TransferResult ArmyUtils::CanReplaceSlot(std::string_view commanderId, std::string_view armyId,
                                                    std::int32_t slotIndex, std::string_view unitId) {
  const auto* deck = LocalPlayerUtils::GetDeck(commanderId, armyId);
  return CanReplaceSlot(deck ? Units(*deck) : Units(), slotIndex, unitId);
}

ArmyUtils::TransferResult ArmyUtils::CanReplaceSlot(Units units, std::int32_t slotIndex, std::string_view unitId) {
  if (slotIndex < 0 || slotIndex >= std::ssize(units)) return TransferResult::Headroom;
  const bool isSame = units[static_cast<std::size_t>(slotIndex)] == unitId;
  if (!unitId.empty() && !isSame && !CanAdd(unitId, units, 1)) return TransferResult::MaxUniqueUnits;
  return isSame ? TransferResult::CannotSwapForSame : TransferResult::Success;
}

bool ArmyUtils::CanAdd(std::string_view unitId, Units units, std::int32_t unitCount) {
  constexpr std::int32_t kLimitOfAllArmies = 99;  // more means that there is none
  const UnitConfig* unit = RulesFacade::Instance().GetUnitConfig(unitId);
  const UnitRating* rating = unit ? RulesFacade::Instance().GetUnitRating(unit->Rating()) : nullptr;
  if (!rating) throw std::invalid_argument(fmt::format("There is no rating for the unit \"{}\"", unitId));
  if (GetUnitsOfType(units, unitId) + unitCount > rating->maxInArmy) return false;
  if (rating->maxAllArmies > kLimitOfAllArmies) return true;
  throw std::runtime_error("maxAllArmies not supported");
}

std::int32_t ArmyUtils::GetUnitsOfType(Units units, std::string_view unitId) {
  return static_cast<std::int32_t>(std::ranges::count(units, unitId));
}
