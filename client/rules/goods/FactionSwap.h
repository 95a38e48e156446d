#pragma once

#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"

// Replaces goods of the other faction with their counterparts. `source` says where a reward comes from, as for
// Item::GetFactionSwap.
struct FactionSwap {
  static RedeemerObject ForFaction(const RedeemerObject& redeemer, std::string_view faction, std::string_view source);
  static std::vector<RedeemerObject> ForFaction(const std::vector<RedeemerObject>& redeemers, std::string_view faction,
                                                std::string_view source);
};
