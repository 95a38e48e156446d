#pragma once

#include <algorithm>
#include <charconv>
#include <concepts>
#include <cstddef>
#include <iterator>
#include <optional>
#include <string>
#include <string_view>
#include <system_error>

// Functions for strings, which are always in UTF-8, and for numbers in strings. None depends on the machine's locale.
// Invalid UTF-8 and unpaired surrogates are converted to U+FFFD.
namespace engine {

std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view units);
std::string ToValidUtf8(std::string_view text);
bool IsValidUtf8(std::string_view text);
void AppendCharacter(std::string& text, char32_t character);
char32_t NextCharacter(std::string_view text, std::size_t& at);  // moves `at` past the character
// Decodes the content of a text file by its byte-order mark; without one, as UTF-8.
std::string DecodeText(std::string_view bytes);

std::string ToLower(std::string_view text);  // character by character, the same way in every language
std::string ToUpper(std::string_view text);  // likewise

// Whether `a` comes before `b` in an alphabetical order for all languages.
bool IsAlphabeticallyBefore(std::string_view a, std::string_view b);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);  // ignores the case of A to Z only

constexpr bool IsAsciiDigit(char32_t character) { return character >= '0' && character <= '9'; }
constexpr bool IsAsciiLetter(char32_t character) { return (character | 0x20) >= 'a' && (character | 0x20) <= 'z'; }

// Returns the shortest usual form with up to 15 digits (7 for a float): 0.1, -3, 1E+16, 1.5E-05.
std::string NumberToText(double value);
std::string NumberToText(float value);
// Writes the result of NumberToText to `out`, which needs room for kMaxNumberLength characters. Returns the end.
constexpr int kMaxNumberLength = 32;
char* WriteNumber(char* out, double value);
char* WriteNumber(char* out, float value);

// Reads a number as people write it: with blanks around it, a sign, commas between thousands, an exponent.
std::optional<double> TextToNumber(std::string_view text);
// Reads digits, with optional blanks around them and a sign. Returns nothing if the type can't hold the number.
template <std::integral Whole = int>
std::optional<Whole> TextToInteger(std::string_view text);
std::string_view Trim(std::string_view text);  // removes white space at both ends
// Returns the part of `rest` before the first `separator`, or all of `rest` if there is none. Removes that part and the
// separator from `rest`.
inline std::string_view TakeUntil(char separator, std::string_view& rest) {
  const std::string_view piece = rest.substr(0, rest.find(separator));
  rest.remove_prefix(std::min(piece.size() + 1, rest.size()));
  return piece;
}
// Splits a string, without copying its pieces: for (std::string_view tag : Split(tags, ',')). An empty string has no
// pieces, and a separator at the end adds none.
class Split {
 public:
  class Iterator {
   public:
    using value_type = std::string_view;
    using difference_type = std::ptrdiff_t;

    Iterator(std::string_view text, char separator) : rest_(text), separator_(separator) { ++*this; }
    std::string_view operator*() const { return piece_; }
    Iterator& operator++() {
      isAtEnd_ = rest_.empty();
      piece_ = TakeUntil(separator_, rest_);
      return *this;
    }
    void operator++(int) { ++*this; }
    bool operator==(std::default_sentinel_t) const { return isAtEnd_; }

   private:
    std::string_view rest_, piece_;
    char separator_;
    bool isAtEnd_ = false;
  };

  Split(std::string_view text, char separator) : text_(text), separator_(separator) {}
  template <std::same_as<std::string> Text>
  Split(Text&& temporary, char separator) = delete;  // a loop would read the string after it was destroyed

  Iterator begin() const { return {text_, separator_}; }
  std::default_sentinel_t end() const { return {}; }

 private:
  std::string_view text_;
  char separator_;
};
inline bool ContainsText(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }
void ReplaceAll(std::string& text, std::string_view what, std::string_view with);  // `what` must not be empty
const char* FindQuote(const char* at, const char* end);  // the first " or \, which end or interrupt a quoted string

template <std::integral Whole>
std::optional<Whole> TextToInteger(std::string_view text) {
  text = Trim(text);
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  Whole value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return value;
}

}  // namespace engine
