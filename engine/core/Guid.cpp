/*
 * Creates, parses and prints 128-bit identifiers. Parse and ToString treat the first three fields
 * as numbers and the rest as single bytes, so the text does not depend on the machine's byte
 * order.
 */
#include "engine/core/Guid.h"

#include <fmt/format.h>
#include <openssl/rand.h>

#include <charconv>
#include <cstring>
#include <stdexcept>

namespace engine {

Guid Guid::New() {
  Guid guid;
  static_assert(sizeof guid == 16);
  if (RAND_bytes(reinterpret_cast<unsigned char*>(&guid), sizeof guid) != 1)
    throw std::runtime_error("the system provides no random numbers");
  guid.third = static_cast<std::uint16_t>((guid.third & 0x0FFF) | 0x4000);  // version 4: a random GUID
  // The top two bits become 10, the standard variant, so the fourth group starts with 8, 9, a or
  // b.
  guid.rest[0] = static_cast<std::uint8_t>((guid.rest[0] & 0x3F) | 0x80);
  return guid;
}

std::optional<Guid> Guid::Parse(std::string_view text) {
  if (text.size() != 36) return {};
  std::string digits;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const bool dash = i == 8 || i == 13 || i == 18 || i == 23;
    if ((text[i] == '-') != dash) return {};
    if (!dash) digits += text[i];
  }
  const char* at = digits.data();
  bool isValid = true;
  const auto read = [&](auto& number) {
    const char* end = at + 2 * sizeof number;
    // from_chars stops at the first character that is no hex digit, so it reaches the end only if
    // the whole field is valid.
    isValid = isValid && std::from_chars(at, end, number, 16).ptr == end;
    at = end;
  };
  Guid guid;
  read(guid.first);
  read(guid.second);
  read(guid.third);
  for (std::uint8_t& byte : guid.rest) read(byte);
  return isValid ? std::optional(guid) : std::nullopt;
}

std::string Guid::ToString() const {
  return fmt::format("{:08x}-{:04x}-{:04x}-{:02x}{:02x}-{:02x}", first, second, third, rest[0], rest[1],
                     fmt::join(rest.begin() + 2, rest.end(), ""));
}

}  // namespace engine
