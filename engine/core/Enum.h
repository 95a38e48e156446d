#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <utility>
#include <vector>

// The names of an enumeration's members, as declared. They are found for values from -8 to 247 and for single bits. An
// enumeration with other values needs a function EnumNames(E) next to it, which lists pairs of name and value in
// ascending order of values.
namespace engine {

struct EnumMember {
  std::string_view name;
  std::int64_t value;
};

// Parses the name or number of a member, or several separated by commas, whose bits are combined. Letter case is
// ignored unless `isCaseSensitive` is set.
std::optional<std::int64_t> ParseEnum(std::span<const EnumMember> members, std::string_view text,
                                      bool isCaseSensitive = false);

// Returns the signature of this function, into which the compiler writes the name of each of `values`. So a single
// instantiation lists all members.
template <class E, E... values>
std::string_view EnumSignature() {
  return __PRETTY_FUNCTION__;
}
std::vector<EnumMember> ReadEnumSignature(std::string_view signature, std::span<const std::int64_t> values);

template <class E, int... i>
std::vector<EnumMember> FindEnumMembers(std::integer_sequence<int, i...>) {
  constexpr auto value = [](int index) {
    return static_cast<E>(index < 256 ? index - 8 : std::int64_t{1} << (index - 248));
  };
  const std::int64_t values[] = {static_cast<std::int64_t>(value(i))...};
  return ReadEnumSignature(EnumSignature<E, value(i)...>(), values);
}

// Returns the members in ascending order of their values.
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
std::string_view EnumName(E value) {  // empty if `value` is not a member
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
