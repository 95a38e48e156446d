#include "engine/core/Enum.h"

#include <algorithm>

#include "engine/core/Find.h"
#include "engine/core/Text.h"

namespace engine {
namespace {

std::optional<std::int64_t> ParseOne(std::span<const EnumMember> members, std::string_view text, bool isCaseSensitive) {
  if (const auto number = TextToInteger<std::int64_t>(text)) return number;
  const std::string_view name = Trim(text);
  const EnumMember* found = FindIf(members, [&](const EnumMember& it) {
    return isCaseSensitive ? it.name == name : EqualsIgnoringCase(it.name, name);
  });
  return found ? std::optional(found->value) : std::nullopt;
}

}  // namespace

std::optional<std::int64_t> ParseEnum(std::span<const EnumMember> members, std::string_view text,
                                      bool isCaseSensitive) {
  std::int64_t combined = 0;
  while (true) {
    const auto comma = std::min(text.find(','), text.size());
    const auto value = ParseOne(members, text.substr(0, comma), isCaseSensitive);
    if (!value) return {};
    combined |= *value;
    if (comma == text.size()) return combined;
    text.remove_prefix(comma + 1);
  }
}

// Parses "... values = {Side::Left, Side::Right, (Side)2}]", in which values without a member are written as numbers.
std::vector<EnumMember> ReadEnumSignature(std::string_view signature, std::span<const std::int64_t> values) {
  constexpr std::string_view before = "values = ";
  signature.remove_prefix(signature.find(before) + before.size() + 1);
  std::vector<EnumMember> members;
  for (const std::int64_t value : values) {
    int depth = 0;  // a type's name may have commas between angle brackets
    std::size_t end = 0;
    for (; depth > 0 || (signature[end] != ',' && signature[end] != '}' && signature[end] != '>'); ++end) {
      depth += (signature[end] == '<') - (signature[end] == '>');
    }
    const std::string_view name = signature.substr(0, end);
    if (name[0] != '(') members.push_back({name.substr(name.rfind(':') + 1), value});
    signature.remove_prefix(std::min(end + 2, signature.size()));
  }
  // If the underlying type is small, several of the values wrap around to the same member.
  std::ranges::stable_sort(members, {}, &EnumMember::value);
  const auto repeated = std::ranges::unique(members, {}, &EnumMember::value);
  members.erase(repeated.begin(), repeated.end());
  return members;
}

}  // namespace engine
