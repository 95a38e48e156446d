#pragma once

#include <string>
#include <string_view>

#include "engine/core/Bytes.h"

namespace Hux {

class Buffer;

// Converts bytes to text and back. Malformed Base64 or hexadecimal text throws std::invalid_argument.
struct Encoding {
  static engine::Bytes GetBytes(std::string_view text);  // returns the text as UTF-8
  // Invalid UTF-8 becomes U+FFFD.
  static std::string GetString(engine::BytesView bytes);
  static std::string GetString(const Buffer& buffer);  // converts the whole capacity, not only what was written

  static std::string ToBase64String(std::string_view text) { return ToBase64String(engine::AsBytes(text)); }
  static std::string ToBase64String(engine::BytesView bytes);
  static engine::Bytes FromBase64String(std::string_view base64);  // white space is skipped

  // Base64 that is safe in URLs and file names. It is written without = at the end, and read with or without.
  static std::string ToBase64Url(std::string_view text) { return ToBase64Url(engine::AsBytes(text)); }
  static std::string ToBase64Url(engine::BytesView bytes);
  static engine::Bytes BytesFromBase64Url(std::string_view base64Url);
  static std::string StringFromBase64Url(std::string_view base64Url) {
    return GetString(BytesFromBase64Url(base64Url));
  }

  static engine::Bytes FromHexString(std::string_view text);  // accepts upper and lower case; skips spaces
  // Returns upper case, with `spacing` spaces after every byte, including the last.
  static std::string ToHexString(engine::BytesView bytes, int spacing = 0);
};

}  // namespace Hux
