#pragma once

#include <span>
#include <string>

struct EntityConfig;

// Which troops are good against which enemies.
struct MatchRules {
  // Returns the troop that does best against `enemy` for its energy cost; null if none can hit it.
  static const EntityConfig* BestAgainst(const EntityConfig& enemy, std::span<const std::string> troops);
};
