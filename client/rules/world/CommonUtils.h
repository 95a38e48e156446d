#pragma once

#include <cstdint>
#include <functional>
#include <iterator>
#include <limits>
#include <string>
#include <utility>

#include "engine/core/Class.h"

namespace WorldShared {

struct CommonUtils {
  // Shuffles the list so that every order is equally likely. `random(last)` returns an integer from 0 to `last`.
  static void Shuffle(auto& list, auto&& random) {
    for (auto last = std::ssize(list) - 1; last > 0; --last) Swap(list[last], list[random(last)]);
  }

  template <class T>
  static void Swap(T& a, T& b) {
    std::swap(a, b);
  }

  // Returns the first element with the greatest or least key; null if the list is empty. Keys are compared as integers.
  static auto* MaxBy(auto&& list, auto&& key) {
    return Best(
        list, [&](const auto& item) { return static_cast<std::int64_t>(key(item)); }, std::greater<>(),
        std::numeric_limits<std::int64_t>::min());
  }
  static auto* MinBy(auto&& list, auto&& key) {
    return Best(
        list, [&](const auto& item) { return static_cast<std::int64_t>(key(item)); }, std::less<>(),
        std::numeric_limits<std::int64_t>::max());
  }

  static std::string NewID();  // 32 random hexadecimal digits

  // Returns the record as JSON, for logs.
  template <class T>
  static std::string Stringify(const T& record) {
    return engine::WriteRecord(record).ToText();
  }

 private:
  static auto* Best(auto& list, auto&& key, auto&& isBetter, std::int64_t bestKey) {
    decltype(&*std::begin(list)) best = nullptr;
    for (auto& item : list) {
      const std::int64_t itemKey = key(item);
      if (!isBetter(itemKey, bestKey)) continue;
      best = &item;
      bestKey = itemKey;
    }
    return best;
  }
};

}  // namespace WorldShared
