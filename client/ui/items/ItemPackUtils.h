#pragma once

#include <cstdint>

#include "client/core/runtime/Action.h"
#include "engine/core/Math.h"

struct Item;

struct ItemPackUtils {
  // Lets the player open packs with the same contents, one by one, until `requiredAmount` is reached (0: until the
  // popup is closed). The contents fly out from `from`, and `onOpened` is called after each pack.
  static void OpenSelector(const Item& pack, std::int32_t requiredAmount, const engine::Vector3& from = {},
                           const Hux::Action<>& onOpened = {});
};
