#pragma once

#include <cstdint>
#include <string>

#include "client/rules/data/HexPos.h"
#include "client/session/ZindleCommand.h"

namespace Zindle::SacredSite {

// Donates the items of a recipe to the site at `pos`, which earns points for the player's alliance.
struct DonateItems : ZindleCommand {
  std::string recipeId;
  bool needsBuy = false;  // whether items are missing, which are paid for with "hc"
  HexPos pos;
  std::string cid;
  std::int64_t aid = 0;
  std::int32_t tz = 0;  // the player's time zone

  DonateItems(std::string recipeId, std::int32_t q, std::int32_t r, bool needsBuy);
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&DonateItems::recipeId, &DonateItems::needsBuy, &DonateItems::pos, &DonateItems::cid, &DonateItems::aid,
           &DonateItems::tz>(type);
  }
};

}  // namespace Zindle::SacredSite
