/*
 * Converts between bytes and their text forms without keeping any state. Standard Base64 and the
 * repair of UTF-8 are left to the engine. The URL form is made by rewriting the standard form, and
 * read by restoring it first, so both share one decoder and its errors. Hexadecimal is handled
 * here.
 */
#include "client/core/data/Encoding.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <stdexcept>

#include "client/core/data/Buffer.h"
#include "engine/core/Base64.h"
#include "engine/core/Text.h"

namespace Hux {

using engine::Bytes;
using engine::BytesView;

Bytes Encoding::GetBytes(std::string_view text) {
  const BytesView bytes = engine::AsBytes(text);
  return {bytes.begin(), bytes.end()};
}

std::string Encoding::GetString(BytesView bytes) { return engine::ToValidUtf8(engine::AsText(bytes)); }
std::string Encoding::GetString(const Buffer& buffer) { return GetString(buffer.ToArraySegment(true)); }

std::string Encoding::ToBase64String(BytesView bytes) { return engine::ToBase64(bytes); }
Bytes Encoding::FromBase64String(std::string_view base64) { return engine::FromBase64(base64); }

std::string Encoding::ToBase64Url(BytesView bytes) {
  std::string text = ToBase64String(bytes);
  // Without padding, `find` returns npos and the minimum keeps the full length. "AA==" is cut to 2
  // characters.
  text.resize(std::min(text.find('='), text.size()));
  std::replace(text.begin(), text.end(), '+', '-');
  std::replace(text.begin(), text.end(), '/', '_');
  return text;
}

Bytes Encoding::BytesFromBase64Url(std::string_view base64Url) {
  std::string text(base64Url);
  std::replace(text.begin(), text.end(), '-', '+');
  std::replace(text.begin(), text.end(), '_', '/');
  // The negation is unsigned, so this gives the number of characters up to the next multiple of 4:
  // 2 for "AA", 0 if the text is already padded. A length such as 5 gets three, which the decoder
  // rejects.
  text.append(-text.size() % 4, '=');
  return FromBase64String(text);
}

Bytes Encoding::FromHexString(std::string_view text) {
  std::string digits(text);
  // Must come before the length check, which counts digits only.
  std::erase(digits, ' ');
  if (digits.size() % 2 != 0) throw std::invalid_argument("str must be even length");
  Bytes bytes(digits.size() / 2);
  const char* at = digits.data();
  for (std::uint8_t& byte : bytes) {
    // Parsing stops at the first character that is no digit, so a bad second character also shows:
    // "0x" stops after the 0.
    if (std::from_chars(at, at + 2, byte, 16).ptr != at + 2) throw std::invalid_argument("the text is not hexadecimal");
    at += 2;
  }
  return bytes;
}

std::string Encoding::ToHexString(BytesView bytes, int spacing) {
  std::string text;
  // An empty text padded to a width yields the spaces. A width cannot be negative, hence the lower
  // limit of 0.
  for (const std::uint8_t byte : bytes)
    fmt::format_to(std::back_inserter(text), "{:02X}{:{}}", byte, "", std::max(spacing, 0));
  return text;
}

}  // namespace Hux
