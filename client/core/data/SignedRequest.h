#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "client/core/data/Hmac.h"

namespace Hux {

// Bytes as a text that tells whether somebody changed it: the signature, a dot and the bytes, both in URL-safe Base64.
struct SignedRequest {
  static std::string Stringify(engine::BytesView payload, Hmac& hmac);
  // Nothing when the text is of another form or was signed under another key.
  static std::optional<engine::Bytes> Parse(std::string_view contents, Hmac& hmac);
};

}  // namespace Hux
