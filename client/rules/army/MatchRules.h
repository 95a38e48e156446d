#pragma once

#include <span>
#include <string>

struct EntityConfig;

// Who is good against whom on the field.
struct MatchRules {
  // Of those troops the one that does best against `enemy` for its energy. Null: none can hit it.
  static const EntityConfig* BestAgainst(const EntityConfig& enemy, std::span<const std::string> troops);
};
