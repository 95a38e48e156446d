#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// A globally unique identifier.
struct Guid {
  std::uint32_t first = 0;
  std::uint16_t second = 0;
  std::uint16_t third = 0;
  std::array<std::uint8_t, 8> rest{};

  static Guid New();
  // Parses strings such as "0f8fad5b-d9cb-469f-a165-70867728950e", in any letter case. Returns nothing for others.
  static std::optional<Guid> Parse(std::string_view text);
  std::string ToString() const;  // returns the form that Parse reads, in lower case

  bool operator==(const Guid&) const = default;
};

}  // namespace engine
