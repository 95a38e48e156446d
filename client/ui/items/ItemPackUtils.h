#pragma once

#include <cstdint>

#include "client/core/runtime/Action.h"
#include "engine/core/Math.h"

struct Item;

struct ItemPackUtils {
  // Lets the player open packs with the same contents, one by one, and is done when he has `requiredAmount`; 0: when he
  // wants. What is in them flies from `from`, and `onOpened` comes after each.
  static void OpenSelector(const Item& pack, std::int32_t requiredAmount, const engine::Vector3& from = {},
                           const Hux::Action<>& onOpened = {});
};
