#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/PlayerFacts.h"

// What a player's buffs of the world make of what he does there: "bonus.marks" of who harvests wood. Those that are
// limited to other actions do not count.
struct WorldBuffs {
  using Tags = std::span<const std::string>;  // of the action

  static std::vector<std::string> TagsOf(const Hux::Zentro::Buff& buff);  // of the actions that it is limited to
  static bool Grants(const Hux::Zentro::Buff& buff, std::string_view attribute, Tags actionTags);
  // 1.5 where they add a half. The moment is in milliseconds.
  static float GetMultiplier(const PlayerFacts& player, std::string_view attribute, Tags actionTags, std::int64_t now);
};
