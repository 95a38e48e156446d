#include "client/core/data/StringUtil.h"

#include <algorithm>
#include <cstdint>

#include "engine/core/Text.h"

namespace Hux {

std::string StringUtil::SafeKey(std::string_view src, std::string_view validChars) {
  if (std::ranges::all_of(src, [](char character) { return static_cast<std::uint8_t>(character) < 0x80; })) {
    std::string key;
    key.reserve(src.size());
    for (char character : src) {
      if (character >= 'A' && character <= 'Z') character |= 0x20;
      if (validChars.find(character) != validChars.npos) key += character;
    }
    return key;
  }
  std::u16string key = engine::ToUtf16(engine::ToLower(src));
  const std::u16string allowedCharacters = engine::ToUtf16(validChars);
  std::erase_if(key, [&](char16_t character) { return allowedCharacters.find(character) == allowedCharacters.npos; });
  return engine::ToUtf8(key);
}

std::vector<std::string> StringUtil::Split(std::string_view text, char separator) {
  std::vector<std::string> pieces;
  if (text.empty()) return pieces;
  for (std::size_t from = 0, end = 0; end != text.npos; from = end + 1) {
    end = text.find(separator, from);
    pieces.emplace_back(text.substr(from, end - from));
  }
  return pieces;
}

std::string StringUtil::Possesive(std::string_view value) {
  const bool endsInS = value.ends_with('s') || value.ends_with('S');
  return std::string(value) + (endsInS ? "'" : "'s");
}

std::string StringUtil::FormatBitMask(std::int32_t value, std::span<const engine::EnumMember> enumType) {
  std::string names;
  std::string_view zero;
  for (const auto& [name, bits] : enumType) {
    if (bits == 0) zero = name;
    if ((value & bits) == 0) continue;
    if (!names.empty()) names += '|';
    names += name;
  }
  return names.empty() ? std::string(zero) : names;
}

}  // namespace Hux
