/*
 * Converts text between encodings and cases, compares it, and turns numbers into text and back.
 * NextCharacter decodes and AppendCharacter encodes one code point at a time for the conversions.
 * A number that is not a small whole one is split into decimal digits and the position of its
 * point, which WriteDigits lays out in plain or scientific form. The only state kept between calls
 * is the collator, created at the first comparison.
 */
#include "engine/core/Text.h"

#include <fmt/format.h>
#include <unicode/coll.h>
#include <unicode/uchar.h>
#include <unicode/ucnv.h>
#include <unicode/unistr.h>
#include <unicode/utf16.h>
#include <unicode/utf8.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <cstring>

#include "engine/core/Decimal.h"

namespace engine {
namespace {

// Invalid bytes reach `map` as U+FFFD. A mapped character can take more or fewer bytes than
// before, so the reserved size is only a first guess.
template <class Map>
std::string MapCharacters(std::string_view text, Map map) {
  std::string out;
  out.reserve(text.size());
  for (std::size_t i = 0; i < text.size();) {
    AppendCharacter(out, static_cast<char32_t>(map(NextCharacter(text, i))));
  }
  return out;
}

// Writes 0.<digits> times ten to the power of `point`.
char* WriteDigits(char* out, std::string_view digits, int point, int maxDigits) {
  const auto put = [&](std::string_view text) { out += text.copy(out, text.size()); };
  // Scientific form has one digit before the point, so its exponent is one less: digits 15 with
  // point -4 mean 0.000015 and become 1.5E-05.
  const int exponent = point - 1;
  if (exponent < -4 || exponent >= maxDigits) {
    put(digits.substr(0, 1));
    if (digits.size() > 1) put(".");
    put(digits.substr(1));
    put(exponent < 0 ? "E-" : "E+");
    if (std::abs(exponent) < 10) put("0");
    return std::to_chars(out, out + 3, std::abs(exponent)).ptr;
  }
  if (point <= 0) {
    // Takes "0." and one more zero for each place that `point` lies below 0: digits 5 with point
    // -1 give "0.0" and then 5. Lower exponents were handled above, so `point` is at least -3 and
    // five characters are enough.
    put(std::string_view("0.000").substr(0, static_cast<std::size_t>(2 - point)));
    put(digits);
    return out;
  }
  const auto integerDigits = static_cast<std::size_t>(point);
  put(digits.substr(0, integerDigits));
  // Fills the places that the digits do not reach: 12 with point 4 becomes 1200.
  for (std::size_t i = digits.size(); i < integerDigits; ++i) put("0");
  if (digits.size() > integerDigits) {
    put(".");
    put(digits.substr(integerDigits));
  }
  return out;
}

template <class Float>
char* WriteFloatingPoint(char* out, Float value) {
  constexpr int maxDigits = std::is_same_v<Float, float> ? 7 : 15;  // digits that the type represents reliably
  const auto put = [&](std::string_view text) { return out + text.copy(out, text.size()); };
  if (std::isnan(value)) return put("NaN");
  if (std::isinf(value)) return put(value > 0 ? "Infinity" : "-Infinity");
  // Whole numbers below the limit fit into 64 bits exactly and need no search for digits. Negative
  // zero takes this way too and is written as 0.
  if (std::abs(value) < (maxDigits == 7 ? Float(1e7) : Float(1e15)) && value == std::trunc(value)) {
    return std::to_chars(out, out + kMaxNumberLength, static_cast<std::int64_t>(value)).ptr;
  }
  if (value < 0) *out++ = '-';
  char buffer[kDigitBufferSize];
  int point = 0;
  const std::string_view digits = ToDigits(std::abs(value), buffer, point);
  return WriteDigits(out, digits, point, maxDigits);
}

}  // namespace

std::u16string ToUtf16(std::string_view text) {
  std::u16string out;
  out.reserve(text.size());
  for (std::size_t i = 0; i < text.size();) {
    const char32_t character = NextCharacter(text, i);
    // Code points above U+FFFF need two units: U+1F600 becomes D83D DE00. As they take four bytes
    // in UTF-8, the result has no more units than `text` has bytes.
    if (character > 0xFFFF) {
      out += static_cast<char16_t>(U16_LEAD(character));
      out += static_cast<char16_t>(U16_TRAIL(character));
    } else {
      out += static_cast<char16_t>(character);
    }
  }
  return out;
}

std::string ToUtf8(std::u16string_view units) {
  std::string out;
  out.reserve(units.size());
  const auto length = static_cast<std::int32_t>(units.size());
  for (std::int32_t i = 0; i < length;) {
    UChar32 character;
    // Moves `i` on by one unit, or by two for a surrogate pair.
    U16_NEXT_OR_FFFD(units.data(), i, length, character);
    AppendCharacter(out, static_cast<char32_t>(character));
  }
  return out;
}

std::string ToValidUtf8(std::string_view text) {
  if (IsValidUtf8(text)) return std::string(text);
  // Mapping each character to itself is enough, because decoding already replaces what is invalid.
  return MapCharacters(text, [](UChar32 character) { return character; });
}

bool IsValidUtf8(std::string_view text) {
  for (std::size_t i = 0; i < text.size();) {
    const std::string_view block = text.substr(i, 256);  // most blocks are plain ASCII, which is quick to check
    unsigned allBits = 0;
    for (const char c : block) allBits |= static_cast<unsigned char>(c);
    const std::size_t end = i + block.size();
    if (allBits < 0x80) i = end;
    // A character may begin in this block and end in the next. `i` then stops beyond `end`, and
    // the next block starts there, so no character is cut in two.
    while (i < end) {
      UChar32 character;
      U8_NEXT(text.data(), i, text.size(), character);
      if (character < 0) return false;
    }
  }
  return true;
}

// `character` must be a valid code point: the macro checks nothing, and a surrogate would be
// encoded as invalid UTF-8.
void AppendCharacter(std::string& text, char32_t character) {
  char bytes[4];
  std::size_t count = 0;
  U8_APPEND_UNSAFE(bytes, count, character);
  text.append(bytes, count);
}

// `at` must be less than text.size(), as the first byte is read without a check. Even an invalid
// sequence moves `at` by at least one byte, so loops over a text come to an end.
char32_t NextCharacter(std::string_view text, std::size_t& at) {
  UChar32 character;
  U8_NEXT_OR_FFFD(text.data(), at, text.size(), character);
  return static_cast<char32_t>(character);
}

std::string DecodeText(std::string_view bytes) {
  UErrorCode error = U_ZERO_ERROR;
  std::int32_t markSize = 0;
  const auto length = static_cast<std::int32_t>(std::min<std::size_t>(bytes.size(), INT32_MAX));
  const char* encoding = ucnv_detectUnicodeSignature(bytes.data(), length, &markSize, &error);
  // Without a mark, `encoding` is null and `markSize` is 0, so nothing is cut off. With the UTF-8
  // mark EF BB BF, the first three bytes are dropped.
  if (!encoding || encoding == std::string_view("UTF-8"))
    return ToValidUtf8(bytes.substr(static_cast<std::size_t>(markSize)));
  std::string text;
  return icu::UnicodeString(bytes.data() + markSize, length - markSize, encoding).toUTF8String(text);
}

std::string ToLower(std::string_view text) { return MapCharacters(text, u_tolower); }
std::string ToUpper(std::string_view text) { return MapCharacters(text, u_toupper); }

char* WriteNumber(char* out, double value) { return WriteFloatingPoint(out, value); }
char* WriteNumber(char* out, float value) { return WriteFloatingPoint(out, value); }

bool IsAlphabeticallyBefore(std::string_view a, std::string_view b) {
  // Created once, even if several threads come here together, and not destroyed, so it stays
  // usable while the program ends. If creation throws, the next call tries again.
  static const icu::Collator& collator = []() -> const icu::Collator& {
    UErrorCode error = U_ZERO_ERROR;
    const icu::Collator* instance = icu::Collator::createInstance(icu::Locale::getRoot(), error);
    if (U_FAILURE(error)) throw std::runtime_error("texts cannot be sorted: the library's data is missing");
    return *instance;
  }();
  UErrorCode error = U_ZERO_ERROR;
  const auto order = collator.compareUTF8({a.data(), static_cast<std::int32_t>(a.size())},
                                          {b.data(), static_cast<std::int32_t>(b.size())}, error);
  // Different texts can be equal to the collator. Comparing their bytes then gives them a fixed
  // order.
  return order == UCOL_EQUAL ? a < b : order == UCOL_LESS;
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
  // Capital and small ASCII letters differ only in the bit 0x20: 'A' is 0x41, 'a' is 0x61. Other
  // bytes, including those of longer characters, must match exactly.
  const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c | 0x20) : c; };
  return std::ranges::equal(a, b, {}, lower, lower);
}

std::string NumberToText(double value) {
  char text[kMaxNumberLength];
  // WriteNumber adds no terminating zero, so the string is built from the start and the returned
  // end.
  return {text, WriteNumber(text, value)};
}
std::string NumberToText(float value) {
  char text[kMaxNumberLength];
  return {text, WriteNumber(text, value)};
}

std::optional<double> TextToNumber(std::string_view text) {
  text = Trim(text);
  const bool isNegative = text.starts_with('-');
  // from_chars does not accept a plus sign. With the sign removed here, the next check also
  // rejects a second one, as in "--5".
  if (isNegative || text.starts_with('+')) text.remove_prefix(1);
  if (text.empty() || !(IsAsciiDigit(text[0]) || text[0] == '.')) return {};  // from_chars accepts "inf" too
  std::string digits(text);
  // Commas are dropped wherever they stand after the first character: "1,234.5" is 1234.5, and
  // "1,2" is 12.
  std::erase(digits, ',');
  double value = 0;
  const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
  // Anything left over makes the text invalid, as in "12 px"; so does a number out of range.
  if (error != std::errc() || end != digits.data() + digits.size()) return {};
  return isNegative ? -value : value;
}

const char* FindQuote(const char* at, const char* end) {
  constexpr std::uint64_t lowBits = 0x0101010101010101, highBits = 0x8080808080808080;
  // Sets the highest bit of each byte that is zero. Bytes after the first zero may be marked by mistake.
  const auto markZeros = [&](std::uint64_t bytes) { return (bytes - lowBits) & ~bytes & highBits; };
  for (; end - at >= 8; at += 8) {
    std::uint64_t block;
    std::memcpy(&block, at, sizeof(block));
    // XOR turns the bytes that equal the wanted character into zeros. Wrong marks do no harm: they
    // need a real zero in the same block, and the loop below finds the exact place.
    if (markZeros(block ^ lowBits * '"') | markZeros(block ^ lowBits * '\\')) break;
  }
  while (at != end && *at != '"' && *at != '\\') ++at;
  return at;
}

std::string_view Trim(std::string_view text) {
  constexpr std::string_view blanks = " \t\r\n\v\f";
  // If there are only blanks, `begin` is the size of the text and npos + 1 wraps to 0; substr then
  // starts at the end and returns an empty view.
  const auto begin = std::min(text.find_first_not_of(blanks), text.size());
  return text.substr(begin, text.find_last_not_of(blanks) + 1 - begin);
}

void ReplaceAll(std::string& text, std::string_view what, std::string_view with) {
  std::size_t at = text.find(what);
  while (at != std::string::npos) {
    text.replace(at, what.size(), with);
    // Goes on behind the inserted text, so the loop ends even if `with` contains `what`.
    at = text.find(what, at + with.size());
  }
}

}  // namespace engine
