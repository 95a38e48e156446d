#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/rules/data/ConsumableBuffData.h"
#include "client/rules/PlayerFacts.h"

// Slots in which items take effect for a limited time. Free slots come with buildings, paid ones are rented. Times are
// in milliseconds. Fill and Buy return an empty string on success. Otherwise they change nothing and return an error
// for the log.
struct SlotRules {
  static constexpr std::string_view kFree = "bld_buff_unlock", kPaid = "bld_hc_buff_unlock";  // buffs that add slots

  // Returns the slots that are still in use or paid for. Also empties the paid slots in `slots` whose item has expired.
  static ConsumableBuffData CleanUp(ConsumableBuffData& slots, const PlayerFacts& player, std::int64_t now);
  static std::int32_t NextSlotPrice(const ConsumableBuffData& cleaned);
  // Puts an item into a slot. Paid slots can be filled only once all free ones are.
  static std::string Fill(ConsumableBuffData& cleaned, std::string_view itemId, std::int32_t slot, bool isHcSlot,
                          const PlayerFacts& player, std::int64_t now);
  static std::string Buy(ConsumableBuffData& cleaned, std::int32_t slot, std::int32_t cost, const PlayerFacts& player,
                         std::int64_t now);
};
