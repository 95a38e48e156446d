#pragma once

#include <cstdint>

// Version stamps of the battle simulation's data formats. Data stored or sent with another stamp are incompatible.
namespace Oskel {

struct OskelVersion {
  static constexpr std::uint32_t OSKELVER_listInterestingGroup_CombatInit_GroupAggregate = 2143578752;
  static constexpr std::uint32_t OSKELVER_listInterestingFiles_SkirmishSnapshots_GroupAggregate = 2074857529;
};

}  // namespace Oskel
