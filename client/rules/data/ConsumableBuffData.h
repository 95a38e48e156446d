#pragma once

#include <cstdint>
#include <string>
#include <vector>

// A slot for an item with a temporary effect. Times are in seconds.
struct ActiveBuffSlot {
  std::int32_t slot = 0;
  std::string id;  // item id; empty if there is no item
  std::int32_t duration = 0;
  std::int32_t expiry = 0;  // end of the effect; 0: no effect

  static void describe(auto& type) {
    Fields<&ActiveBuffSlot::slot, &ActiveBuffSlot::id, &ActiveBuffSlot::duration, &ActiveBuffSlot::expiry>(type);
  }
};

// A slot that the player has bought for a limited time.
struct ActiveBuffSlotHC : ActiveBuffSlot {
  std::int32_t slotDuration = 0;
  std::int32_t slotExpiry = 0;

  static void describe(auto& type) {
    ActiveBuffSlot::describe(type);
    Fields<&ActiveBuffSlotHC::slotDuration, &ActiveBuffSlotHC::slotExpiry>(type);
  }
};

struct ConsumableBuffData {
  std::vector<ActiveBuffSlot> free;
  std::vector<ActiveBuffSlotHC> hc;

  static void describe(auto& type) { Fields<&ConsumableBuffData::free, &ConsumableBuffData::hc>(type); }
};
