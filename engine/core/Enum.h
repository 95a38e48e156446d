#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

// The names of an enumeration's members, as its declaration has them. Members from -8 to 247 and those of a single bit
// are found; an enumeration with others lists them upwards in an EnumNames(E) beside it, as pairs of name and value.
namespace engine {

struct EnumMember {
  std::string_view name;
  std::int64_t value;
};

// The member of that name, in any letter case unless it must be `exact`, or of that number, or several with commas
// between them, whose bits are joined.
std::optional<std::int64_t> ParseEnum(std::span<const EnumMember> members, std::string_view text, bool exact = false);

// The compiler writes the members' names into the name of this function: one instance tells them all.
template <class E, E... values>
std::string_view EnumSignature() {
  return __PRETTY_FUNCTION__;
}
std::vector<EnumMember> ReadEnumSignature(std::string_view signature, std::span<const std::int64_t> values);

template <class E, int... i>
std::vector<EnumMember> FindEnumMembers(std::integer_sequence<int, i...>) {
  constexpr auto value = [](int place) {
    return static_cast<E>(place < 256 ? place - 8 : std::int64_t{1} << (place - 248));
  };
  const std::int64_t values[] = {static_cast<std::int64_t>(value(i))...};
  return ReadEnumSignature(EnumSignature<E, value(i)...>(), values);
}

// Ascending by value.
template <class E>
std::span<const EnumMember> EnumMembers() {
  static const std::vector<EnumMember> members = [] {
    if constexpr (requires { EnumNames(E()); }) {
      std::vector<EnumMember> listed;
      for (const auto& [name, value] : EnumNames(E())) listed.push_back({name, static_cast<std::int64_t>(value)});
      return listed;
    } else {
      return FindEnumMembers<E>(std::make_integer_sequence<int, 256 + 24>());
    }
  }();
  return members;
}

template <class E>
std::string_view EnumName(E value) {  // empty when it is no member
  for (const EnumMember& member : EnumMembers<E>()) {
    if (member.value == static_cast<std::int64_t>(value)) return member.name;
  }
  return {};
}

template <class E>
std::optional<E> ParseEnum(std::string_view text) {
  const auto value = ParseEnum(EnumMembers<E>(), text);
  return value ? std::optional(static_cast<E>(*value)) : std::nullopt;
}

}  // namespace engine
