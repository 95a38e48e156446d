#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Maps strings to small integers, and back. INVALID stands for the empty string.
class StringLookup {
 public:
  static constexpr std::int16_t INVALID = 0;

  std::int16_t Add(std::string_view str);  // returns the string's number, and assigns one if the string is new
  const std::string& Get(std::int16_t index) const { return strings.at(index); }
  int Count() const { return static_cast<int>(strings.size()); }  // including INVALID

 private:
  std::vector<std::string> strings{{}};
};
