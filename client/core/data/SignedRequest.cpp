#include "client/core/data/SignedRequest.h"

#include <openssl/crypto.h>

#include "client/core/data/Encoding.h"

namespace Hux {
namespace {

std::string Sign(std::string_view payload, Hmac& hmac) {
  return Encoding::ToBase64Url(hmac.Reset().Hash(engine::AsBytes(payload)));
}

}  // namespace

std::string SignedRequest::Stringify(engine::BytesView payload, Hmac& hmac) {
  const std::string text = Encoding::ToBase64Url(payload);
  return Sign(text, hmac) + "." + text;
}

std::optional<engine::Bytes> SignedRequest::Parse(std::string_view contents, Hmac& hmac) {
  const auto dot = contents.find('.');
  if (dot == contents.npos || contents.find('.', dot + 1) != contents.npos) return {};
  const std::string_view payload = contents.substr(dot + 1);
  const std::string signature = Sign(payload, hmac);
  if (dot != signature.size() || CRYPTO_memcmp(contents.data(), signature.data(), dot) != 0) return {};
  return Encoding::BytesFromBase64Url(payload);
}

}  // namespace Hux
