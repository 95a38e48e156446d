#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "client/core/data/Hmac.h"

namespace Hux {

// Signed bytes as text: the signature, a dot and the bytes, both in URL-safe Base64.
struct SignedRequest {
  static std::string Stringify(engine::BytesView payload, Hmac& hmac);
  // Returns nullopt if the text is malformed or was signed with another key.
  static std::optional<engine::Bytes> Parse(std::string_view contents, Hmac& hmac);
};

}  // namespace Hux
