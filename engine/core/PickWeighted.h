#pragma once

#include <functional>
#include <ranges>

#include "engine/core/Find.h"

namespace engine {

// Picks an item at random: one with twice the weight is picked twice as often. `fraction` is a random number from 0 to
// 1: PickWeighted(crates, random::Value(), &Crate::weight). Like Find, returns a pointer to the item. It is null if
// there are no items and, very rarely, if rounding errors put a `fraction` of almost 1 beyond the last item.
template <std::ranges::forward_range Items, class Weight>
auto PickWeighted(const Items& items, float fraction, Weight weight) {
  const auto weightOf = [&](const auto& item) { return static_cast<float>(std::invoke(weight, item)); };
  float sum = 0;
  for (const auto& item : items) sum += weightOf(item);
  float rest = fraction * sum;
  return FindIf(items, [&](const auto& item) { return (rest -= weightOf(item)) <= 0; });
}

}  // namespace engine
