/*
 * Decides whether a unit may go into a slot of a deck by counting its copies in all slots against
 * the limit of its rating.
 */
#include "client/rules/army/DeckRules.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "client/rules/data/GameData.h"
#include "client/rules/data/UnitRows.h"

DeckRules::TransferResult DeckRules::CanReplaceSlot(Units units, std::int32_t slotIndex, std::string_view unitId) {
  if (slotIndex < 0 || slotIndex >= std::ssize(units)) return TransferResult::Headroom;
  const bool isSame = units[slotIndex] == unitId;
  // An empty id stands for clearing the slot and has no rating, so it must not reach CanAdd(),
  // which would throw. The same unit skips the check because its copy is already counted: with a
  // limit of 1, it would fail as 1 + 1 > 1.
  if (!unitId.empty() && !isSame && !CanAdd(unitId, units, 1)) return TransferResult::MaxUniqueUnits;
  return isSame ? TransferResult::CannotSwapForSame : TransferResult::Success;
}

bool DeckRules::CanAdd(std::string_view unitId, Units units, std::int32_t unitCount) {
  constexpr std::int32_t kMaxLimit = 99;  // higher values mean no limit
  const UnitConfig* unit = RulesFacade::Instance().GetUnitConfig(unitId);
  const UnitRating* rating = unit ? RulesFacade::Instance().GetUnitRating(unit->Rating()) : nullptr;
  // One check covers both an unknown unit and a unit whose rating has no row.
  if (!rating) throw std::invalid_argument(fmt::format("No rating for the unit \"{}\"", unitId));
  if (GetUnitsOfType(units, unitId) + unitCount > rating->maxInArmy) return false;
  if (rating->maxAllArmies > kMaxLimit) return true;
  throw std::runtime_error("maxAllArmies not supported");
}

std::int32_t DeckRules::GetUnitsOfType(Units units, std::string_view unitId) {
  return static_cast<std::int32_t>(std::ranges::count(units, unitId));
}
