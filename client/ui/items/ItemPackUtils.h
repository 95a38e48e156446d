#pragma once

#include <cstdint>

#include "client/core/runtime/Action.h"
#include "engine/core/Math.h"

struct Item;

struct ItemPackUtils {
  // Lets the player open `pack`, and packs that contain no other goods, until they own `requiredAmount` of these goods;
  // 0: until they close the popup. The contents fly out from `from`, and `onOpened` is called after each pack.
  static void OpenSelector(const Item& pack, std::int32_t requiredAmount, const engine::Vector3& from = {},
                           const Hux::Action<>& onOpened = {});
};
