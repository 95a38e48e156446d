#pragma once

#include <cstdint>
#include <string>
#include <vector>

// A slot with an item that works for a while. Times are in seconds.
struct ActiveBuffSlot {
  std::int32_t slot = 0;
  std::string id;  // of the item; empty when there is none
  std::int32_t duration = 0;
  std::int32_t expiry = 0;  // when it has run out; 0: there is none

  static void describe(auto& type) {
    Fields<&ActiveBuffSlot::slot, &ActiveBuffSlot::id, &ActiveBuffSlot::duration, &ActiveBuffSlot::expiry>(
        type);
  }
};

// One that the player has bought, for a while as well.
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
