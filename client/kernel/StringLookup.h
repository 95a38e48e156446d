#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Maps texts to small numbers, and back. INVALID stands for the empty text.
class StringLookup {
 public:
  static constexpr std::int16_t INVALID = 0;

  std::int16_t Add(std::string_view str);  // returns the text's number, and assigns one to a new text
  const std::string& Get(std::int16_t index) const { return strings.at(index); }
  int Count() const { return static_cast<int>(strings.size()); }  // including INVALID

 private:
  std::vector<std::string> strings{{}};
};
