#pragma once

#include <cstdint>
#include <string_view>

#include "client/rules/PlayerFacts.h"

// What a player's buffs make of a number, at a moment in milliseconds. All that fit add up, and a share in percent is
// one of the number itself.
struct BuffRules {
  static std::int32_t Seconds(std::int64_t ms);  // in which buffs count

  // What those of an id add, alone. Of a buff that counts something, ask with a value of 1.
  static std::int32_t GetBuffAmount(const PlayerFacts& player, std::string_view buffId, std::int32_t value,
                                    std::int64_t now);
  static bool IsActive(const PlayerFacts& player, std::string_view buffId, std::int64_t now);
  static Hux::Zentro::BuffList GetActiveGroup(const PlayerFacts& player, std::string_view buffId, std::int64_t now);
  // An amount with what they add to it. A filter names one thing of a kind: "buildingType" and "HarvesterWood".
  static std::int32_t GetBuffedAmount(const PlayerFacts& player, std::string_view buffType, std::string_view group,
                                      std::string_view filterType, std::string_view filter, std::int32_t amount,
                                      std::int64_t now);
};
