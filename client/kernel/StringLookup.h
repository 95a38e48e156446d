#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Texts as small numbers. INVALID stands for no text.
class StringLookup {
 public:
  static constexpr std::int16_t INVALID = 0;

  std::int16_t Add(std::string_view str);  // the number it already has, or the next one
  const std::string& Get(std::int16_t index) const { return strings.at(static_cast<std::size_t>(index)); }
  int Count() const { return static_cast<int>(strings.size()); }  // with the slot of INVALID

 private:
  std::vector<std::string> strings{{}};
};
