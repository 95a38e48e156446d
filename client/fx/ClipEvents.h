#pragma once

#include <charconv>
#include <cstddef>
#include <string_view>
#include <vector>

// Helpers for the arguments of clip events, which are strings.
namespace ClipEvents {

inline int ParseNumber(std::string_view text) {  // -1 if it is not a number
  int number = -1;
  std::from_chars(text.data(), text.data() + text.size(), number);
  return number;
}

template <class Item>
Item* FindByIndex(std::vector<Item>& items, int index) {  // null if out of range
  return index >= 0 && index < std::ssize(items) ? &items[index] : nullptr;
}

}  // namespace ClipEvents
