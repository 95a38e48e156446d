/*
 * Describes a checklist goal in the player's language and tells whether the player has reached it.
 * Both functions switch on CheckType, which decides how CheckValue and CheckValue_1 are read. They
 * keep no state: each call looks at the rules and the player's data anew, so a goal can become
 * unfulfilled again if that data changes.
 */
#include "client/progression/quests/model/ChecklistUtils.h"

#include <algorithm>
#include <limits>

#include "client/army/units/LocalUnitUtils.h"
#include "client/core/text/Localizer.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderData.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/UnitRows.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerData.h"
#include "engine/core/Text.h"

using Type = enum ChecklistUtils::CheckType;

std::string ChecklistUtils::GetChecklistName(const ChecklistData& data) {
  using Hux::Localizer;
  const RulesFacade& rules = RulesFacade::Instance();
  const std::string &first = data.CheckValue, &second = data.CheckValue_1;
  switch (data.CheckType) {
    case Type::BuildBuilding:
      return Localizer::Substitute("ID_MOTD_CHECKLIST_BUILDBUILDING", "buildingName",
                                   rules.GetFlavorNameFromBuildingType(first));
    case Type::ReachLevel: return Localizer::Substitute("ID_MOTD_CHECKLIST_REACHLEVEL", "number", first);
    case Type::CompleteQuest: return Localizer::GetString("ID_MOTD_CHECKLIST_QUEST");
    case Type::UpgradeBuilding:
      return Localizer::Substitute("ID_MOTD_CHECKLIST_UPGRADEBUILDING",
                                   {{"buildingName", rules.GetFlavorNameFromBuildingType(first)}, {"number", second}});
    case Type::UpgradeCommander: return Localizer::Substitute("ID_MOTD_CHECKLIST_UPGRADECOMMANDER", "number", first);
    case Type::UpgradeUnit: {
      // A unit without a row in the rules is shown by its id, so the text is never left without a
      // name.
      const UnitConfig* unit = rules.GetUnitConfig(first);
      return Localizer::Substitute("ID_MOTD_CHECKLIST_UPGRADEUNIT",
                                   {{"unitName", unit ? unit->FlavorName() : first}, {"number", second}});
    }
    case Type::UnlockCommander: return Localizer::Substitute("ID_MOTD_CHECKLIST_UNLOCKCOMMANDER", "number", first);
  }
  // Each named type returns above. This is reached only if CheckType holds a number outside the
  // enum.
  return {};
}

// Returns `defaultValue` if the string is not a number. By default, this is a level or count that nobody reaches.
static std::int32_t ParseNumber(const std::string& text,
                                std::int32_t defaultValue = std::numeric_limits<std::int32_t>::max()) {
  // "12" gives 12. Text such as "abc" gives the default, and with the largest integer a comparison
  // like level >= number fails for any realistic level.
  return engine::TextToInteger<std::int32_t>(text).value_or(defaultValue);
}

// The level is exclusive: with 0, a building of level 1 counts. Buildings without a config are
// passed over.
static bool HasBuildingAbove(const std::string& type, std::int32_t level) {
  return std::ranges::any_of(LocalBuildingUtils::GetBuildingsOfType(type),
                             [level](const auto& each) { return each->Config() && each->Config()->Level > level; });
}

bool ChecklistUtils::CheckIfFullfilled(const ChecklistData& data) {
  const auto& commanders = LocalPlayerUtils::GetCommanders();
  // Parsed before the type is known. For types whose CheckValue is an id, the result is
  // meaningless and stays unused.
  const std::int32_t number = ParseNumber(data.CheckValue);
  switch (data.CheckType) {
    case Type::BuildBuilding: return HasBuildingAbove(data.CheckValue, 0);
    case Type::ReachLevel: return LocalPlayerUtils::Level() >= number;
    // Any completed quest will do; CheckValue is not read.
    case Type::CompleteQuest: return !LocalPlayerUtils::QuestLog().complete.empty();
    case Type::UpgradeBuilding: return HasBuildingAbove(data.CheckValue, ParseNumber(data.CheckValue_1, 0));
    case Type::UpgradeCommander:
      // One commander of sufficient level is enough, and a player without commanders fails.
      return std::ranges::any_of(commanders, [number](const auto& each) { return each->level >= number; });
    case Type::UpgradeUnit: {
      const UnitData* unit = LocalUnitUtils::GetUnitData(data.CheckValue);
      return unit && unit->upgradeLevel >= ParseNumber(data.CheckValue_1);
    }
    // std::ssize is signed like the number, which avoids a comparison of signed with unsigned.
    case Type::UnlockCommander: return std::ssize(commanders) >= number;
  }
  return false;
}
