#include "client/core/data/Encoding.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <algorithm>
#include <charconv>
#include <stdexcept>

#include "client/core/data/Buffer.h"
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

std::string Encoding::ToBase64String(BytesView bytes) {
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // the library ends it with a zero
  EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), bytes.data(), static_cast<int>(bytes.size()));
  text.pop_back();
  return text;
}

Bytes Encoding::FromBase64String(std::string_view base64) {
  std::string text(base64);
  std::erase_if(text, [](char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; });
  if (text.empty()) return {};

  // The library lets some of what is no Base64 pass.
  const std::size_t end = std::min(text.find('='), text.size());
  const std::size_t padding = text.size() - end;
  const bool isDigits = std::all_of(text.begin(), text.begin() + static_cast<std::ptrdiff_t>(end), [](unsigned char c) {
    return engine::IsAsciiLetter(c) || engine::IsAsciiDigit(c) || c == '+' || c == '/';
  });
  if (text.size() % 4 != 0 || !isDigits || padding > 2 || text.find_first_not_of('=', end) != std::string::npos) {
    throw std::invalid_argument("the text is no Base64");
  }

  Bytes bytes(text.size() / 4 * 3);
  EVP_DecodeBlock(bytes.data(), reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
  bytes.resize(bytes.size() - padding);
  return bytes;
}

std::string Encoding::ToBase64Url(BytesView bytes) {
  std::string text = ToBase64String(bytes);
  text.resize(std::min(text.find('='), text.size()));
  std::replace(text.begin(), text.end(), '+', '-');
  std::replace(text.begin(), text.end(), '/', '_');
  return text;
}

Bytes Encoding::BytesFromBase64Url(std::string_view base64Url) {
  std::string text(base64Url);
  std::replace(text.begin(), text.end(), '-', '+');
  std::replace(text.begin(), text.end(), '_', '/');
  text.append(-text.size() % 4, '=');
  return FromBase64String(text);
}

Bytes Encoding::FromHexString(std::string_view text) {
  std::string digits(text);
  std::erase(digits, ' ');
  if (digits.size() % 2 != 0) throw std::invalid_argument("str must be even length");
  Bytes bytes(digits.size() / 2);
  const char* at = digits.data();
  for (std::uint8_t& byte : bytes) {
    if (std::from_chars(at, at + 2, byte, 16).ptr != at + 2) throw std::invalid_argument("the text is not hexadecimal");
    at += 2;
  }
  return bytes;
}

std::string Encoding::ToHexString(BytesView bytes, int spacing) {
  std::string text;
  for (const std::uint8_t byte : bytes)
    fmt::format_to(std::back_inserter(text), "{:02X}{:{}}", byte, "", std::max(spacing, 0));
  return text;
}

}  // namespace Hux
