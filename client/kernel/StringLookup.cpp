#include "client/kernel/StringLookup.h"

#include <algorithm>
#include <stdexcept>

std::int16_t StringLookup::Add(std::string_view str) {
  const auto found = std::find(strings.begin(), strings.end(), str);  // an empty string finds the slot of INVALID
  if (found == strings.end()) {
    if (strings.size() > INT16_MAX) throw std::length_error("too many texts for one table");
    strings.emplace_back(str);
    return static_cast<std::int16_t>(strings.size() - 1);
  }
  return static_cast<std::int16_t>(found - strings.begin());
}
