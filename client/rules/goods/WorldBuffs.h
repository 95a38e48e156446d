#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/PlayerFacts.h"

// How a player's world buffs change the results of actions on the map, such as "bonus.marks" for harvesting wood. Buffs
// that are limited to other actions are ignored.
struct WorldBuffs {
  using Tags = std::span<const std::string>;

  static std::vector<std::string> TagsOf(const Hux::Zentro::Buff& buff);  // action tags that the buff is limited to
  static bool Grants(const Hux::Zentro::Buff& buff, std::string_view attribute, Tags actionTags);
  // Returns 1.5 if the buffs add 50%. `now` is in milliseconds.
  static float GetMultiplier(const PlayerFacts& player, std::string_view attribute, Tags actionTags, std::int64_t now);
};
