#pragma once

#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"

// Goods of the other faction give way to those that stand for them. `source` tells where a reward comes from, as for
// Item::GetFactionSwap.
struct FactionSwap {
  static RedeemerObject ForFaction(const RedeemerObject& redeemer, std::string_view faction, std::string_view source);
  static std::vector<RedeemerObject> ForFaction(const std::vector<RedeemerObject>& redeemers, std::string_view faction,
                                                std::string_view source);
};
