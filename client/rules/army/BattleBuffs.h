#pragma once

#include <cstdint>
#include <string>

#include "client/rules/data/Table.h"

struct BattleBuffs {
  // By how many levels troops are better, for each filter that says which, as a battle has it of a player; "" for none.
  static std::string Write(const Table<std::int32_t>& levels);
};
