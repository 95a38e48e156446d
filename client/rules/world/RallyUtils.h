#pragma once

#include <cstdint>
#include <string_view>

#include "client/rules/world/EntityData.h"

namespace WorldShared {

struct RallyUtils {
  enum class MatchType : std::int32_t { Individual, Group };

  // Whether a rally may start.
  enum class CanRally : std::int32_t {
    Success,
    Failure,
    CanAttackFailure,
    InvalidPos,
    InvalidBiome,
    NotARally,
    DefeatedBase,
  };

  // Keys of loot tables, beside the factions:
  static constexpr std::string_view kPerParticipantLootID = "PerParticipant";
  static constexpr std::string_view kHiddenLootID = "hidden";

  static constexpr std::string_view kDonatorClassID = "Donator";  // the class of commanders who lead caravans

  static bool HasGroup(const EntityData& entity) { return entity.groupData.has_value(); }
};

}  // namespace WorldShared
