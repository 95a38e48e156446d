#pragma once

#include <string>

#include "engine/core/Json.h"

namespace Hux::Zentro {

// One of the prices of a thing that the game store sells, as orders name it.
struct GameStorePricing {
  std::string VersionID, SetID, PricingID;

  engine::Json toHashTable() const {
    return engine::Json::Table({{"version_id", VersionID}, {"set_id", SetID}, {"pricing_id", PricingID}});
  }
};

}  // namespace Hux::Zentro
