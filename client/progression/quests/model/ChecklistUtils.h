#pragma once

#include <cstdint>
#include <string>

// Goals for the first days. They are checked off according to what the player has.
struct ChecklistUtils {
  enum class CheckType : std::int32_t {
    BuildBuilding,
    ReachLevel,
    CompleteQuest,
    UpgradeBuilding,
    UpgradeCommander,
    UpgradeUnit,
    UnlockCommander
  };
  struct ChecklistData {
    enum CheckType CheckType {};
    std::string CheckValue, CheckValue_1;  // depending on the type: an id, a number, an id and a level, or nothing
  };

  static std::string GetChecklistName(const ChecklistData& data);  // in the player's language
  static bool CheckIfFullfilled(const ChecklistData& data);
};
