#pragma once

#include <string>
#include <string_view>

#include "engine/core/Bytes.h"

namespace Hux {

class Buffer;

// Text as bytes, and bytes as text. Text that is not of the expected form throws std::invalid_argument.
struct Encoding {
  static engine::Bytes GetBytes(std::string_view text);  // its UTF-8
  // What is no valid UTF-8 becomes U+FFFD.
  static std::string GetString(engine::BytesView bytes);
  static std::string GetString(const Buffer& buffer);  // of its whole capacity, however much was written

  static std::string ToBase64String(std::string_view text) { return ToBase64String(engine::AsBytes(text)); }
  static std::string ToBase64String(engine::BytesView bytes);
  static engine::Bytes FromBase64String(std::string_view base64);  // white space is skipped

  // The alphabet that is safe in URLs and file names, without = at the end; reading takes it with or without.
  static std::string ToBase64Url(std::string_view text) { return ToBase64Url(engine::AsBytes(text)); }
  static std::string ToBase64Url(engine::BytesView bytes);
  static engine::Bytes BytesFromBase64Url(std::string_view base64Url);
  static std::string StringFromBase64Url(std::string_view base64Url) {
    return GetString(BytesFromBase64Url(base64Url));
  }

  static engine::Bytes FromHexString(std::string_view text);  // in either case; blanks are skipped
  // In upper case, with `spacing` blanks behind every byte, the last one too.
  static std::string ToHexString(engine::BytesView bytes, int spacing = 0);
};

}  // namespace Hux
