/*
 * Wraps a 64-bit integer in which 0 means no id, and converts it from and to data trees. The field
 * type below lets records have ids as members, and the hash lets unordered containers use them as
 * keys.
 */
#pragma once

#include <compare>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>

#include "engine/core/FieldType.h"
#include "engine/core/Format.h"
#include "engine/core/Json.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {

// The backend's id of a player or an alliance. In data trees it may be a number or a string; anything but an integer
// becomes Null.
class Id {
 public:
  static const Id Null, Offline;

  constexpr Id() = default;
  constexpr Id(std::int64_t value) : _value(value) {}
  // Numbers and strings both go through text: 42 and "42" give 42, while "abc" gives 0.
  explicit Id(const engine::Json& value)
      : _value(engine::TextToInteger<std::int64_t>(engine::Printable(value).ToText()).value_or(0)) {}

  constexpr std::int64_t Value() const { return _value; }
  // Offline, which is -1, counts as valid too.
  constexpr bool Valid() const { return _value != 0; }
  std::string ToString() const { return std::to_string(_value); }
  constexpr auto operator<=>(const Id&) const = default;
  operator engine::Json() const { return _value; }
  operator engine::Printable() const { return _value; }

 private:
  std::int64_t _value = 0;
};

// Defined outside the class, because Id is still incomplete inside it.
inline constexpr Id Id::Null{};
inline constexpr Id Id::Offline{-1};

}  // namespace Hux::Zentro

template <>
struct engine::FieldTypeFor<Hux::Zentro::Id> final : engine::MemberType<Hux::Zentro::Id> {
  Json Write(const void* member) const override { return At(member); }
  bool Read(void* member, const Json& data, RefResolver*) const override {
    // Other kinds of data leave the member unchanged, but a text without an integer is accepted
    // and sets it to Null.
    if (!data.IsNumber() && !data.IsText()) return false;
    At(member) = Hux::Zentro::Id(data);
    return true;
  }
  void Fill(void* member, const Json& data, RecordReader& reader) const override {
    // Starts from the current id, which thus stays if FillNumber leaves `value` alone.
    std::int64_t value = At(member).Value();
    reader.FillNumber(value, data);
    At(member) = value;
  }
};

template <>
struct std::hash<Hux::Zentro::Id> {
  std::size_t operator()(Hux::Zentro::Id id) const { return std::hash<std::int64_t>()(id.Value()); }
};
