#pragma once

#include <concepts>
#include <cstdint>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

// Texts with numbered placeholders, as in content, string tables and messages: Format("{0} of {1:N0}", 3, 1000) is "3
// of 1,000"; "{{" and "}}" are braces. A placeholder may have a format:
//   D3 005    X2 0F (x2 0f)    F1 2.5    N0 1,000    P0 50 %    and patterns such as 00, 0.##, #.#, #,0 or 0,.#
// where each comma directly before the point divides by 1000. Halves are rounded away from zero.
namespace engine {

class Json;

struct FormatError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// A value for a placeholder. An integer remembers its width: -1 as X is FFFFFFFF for 32 bits.
class Printable {
 public:
  struct Integer {
    std::uint64_t magnitude;
    std::uint64_t bits;
    bool negative;
  };

  Printable(bool value) : value_(std::string_view(value ? "True" : "False")) {}
  template <std::integral T>
  requires(!std::same_as<T, bool>) Printable(T value)
      : value_(Integer{value < 0 ? 0 - static_cast<std::uint64_t>(value) : static_cast<std::uint64_t>(value),
                       static_cast<std::uint64_t>(static_cast<std::make_unsigned_t<T>>(value)), value < 0}) {}
  Printable(float value) : value_(value) {}
  Printable(double value) : value_(value) {}
  // Strings are not copied, so they must outlive the Printable.
  template <class T>
  requires std::convertible_to<const T&, std::string_view> Printable(const T& text) : value_(std::string_view(text)) {}

  template <std::same_as<Json> T>  // so that nothing converts to a temporary Json, whose text would dangle
  Printable(const T& value);       // a number, text or boolean; anything else is empty

  // Returns the value in this format, or in its usual form if the format is empty. Strings ignore the format.
  std::string ToText(std::string_view format = {}) const;

 private:
  std::variant<std::string_view, Integer, float, double> value_;
};

template <>
Printable::Printable(const Json& value);

// Throws FormatError if a placeholder has no value, a brace is unmatched or a format does not suit its value.
std::string FormatList(std::string_view text, std::span<const Printable> values);

template <class... Values>
std::string Format(std::string_view text, const Values&... values) {
  if constexpr (sizeof...(Values) == 0) {
    return FormatList(text, {});
  } else {
    const Printable list[] = {Printable(values)...};
    return FormatList(text, list);
  }
}

}  // namespace engine
