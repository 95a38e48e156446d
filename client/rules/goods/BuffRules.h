#pragma once

#include <cstdint>
#include <string_view>

#include "client/rules/PlayerFacts.h"

// How a player's buffs change a number, at a time in milliseconds. All matching buffs add up, and each percentage
// refers to the original number.
struct BuffRules {
  static std::int32_t ToSeconds(std::int64_t ms);  // converts to the unit of buff times

  // Returns only what the buffs with this id add to `value`. For buffs that count something, pass a value of 1.
  static std::int32_t GetBuffAmount(const PlayerFacts& player, std::string_view buffId, std::int32_t value,
                                    std::int64_t now);
  static bool IsActive(const PlayerFacts& player, std::string_view buffId, std::int64_t now);
  static Hux::Zentro::BuffList GetActiveGroup(const PlayerFacts& player, std::string_view buffId, std::int64_t now);
  // Returns `amount` with buffs applied. `filterType` and `filter` name what the amount belongs to, such as
  // "buildingType" and "HarvesterWood".
  static std::int32_t GetBuffedAmount(const PlayerFacts& player, std::string_view buffType, std::string_view group,
                                      std::string_view filterType, std::string_view filter, std::int32_t amount,
                                      std::int64_t now);
};
