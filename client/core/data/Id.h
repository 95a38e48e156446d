#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/core/Format.h"
#include "engine/core/Json.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {

// The backend's number for a player or an alliance. Made from what stands in a data tree, whether a number or a text;
// what is no whole number gives Null.
class Id {
 public:
  static const Id Null, Offline;

  constexpr Id() = default;
  constexpr Id(std::int64_t value) : _value(value) {}
  explicit Id(const engine::Json& value)
      : _value(engine::TextToInteger<std::int64_t>(engine::Printable(value).ToText()).value_or(0)) {}

  constexpr std::int64_t Value() const { return _value; }
  constexpr bool Valid() const { return _value != 0; }
  std::string ToString() const { return std::to_string(_value); }
  constexpr bool operator==(const Id&) const = default;

 private:
  std::int64_t _value = 0;
};

inline constexpr Id Id::Null{};
inline constexpr Id Id::Offline{-1};

}  // namespace Hux::Zentro

template <>
struct std::hash<Hux::Zentro::Id> {
  std::size_t operator()(Hux::Zentro::Id id) const { return std::hash<std::int64_t>()(id.Value()); }
};
