#pragma once

#include <charconv>
#include <cstddef>
#include <string_view>
#include <vector>

// Helpers for the arguments of clip events, which are text.
namespace ClipEvents {

inline int Number(std::string_view with) {  // -1 if it is not a number
  int number = -1;
  std::from_chars(with.data(), with.data() + with.size(), number);
  return number;
}

template <class Item>
Item* Find(std::vector<Item>& items, int index) {  // null if out of range
  return index >= 0 && index < std::ssize(items) ? &items[static_cast<std::size_t>(index)] : nullptr;
}

}  // namespace ClipEvents
