#pragma once

#include <string>
#include <string_view>

#include "client/rules/data/ConsumableBuffData.h"
#include "client/rules/PlayerFacts.h"

// The slots in which items work for a while: some come with a building, others a player buys for a time. Moments are in
// milliseconds. What cannot be done gives the reason for the log, and changes nothing.
struct SlotRules {
  static constexpr std::string_view kFree = "bld_buff_unlock", kPaid = "bld_hc_buff_unlock";  // buffs: how many he has

  // What is left of them. Those that were bought and whose item has run out are emptied in `slots` too.
  static ConsumableBuffData CleanUp(ConsumableBuffData& slots, const PlayerFacts& player, std::int64_t now);
  static std::int32_t PriceOfNext(const ConsumableBuffData& cleaned);
  // The free ones first, then those that he has bought.
  static std::string Fill(ConsumableBuffData& cleaned, std::string_view itemId, std::int32_t slot, bool isHcSlot,
                          const PlayerFacts& player, std::int64_t now);
  static std::string Buy(ConsumableBuffData& cleaned, std::int32_t slot, std::int32_t cost, const PlayerFacts& player,
                         std::int64_t now);
};
