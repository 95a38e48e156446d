/*
 * Computes HMACs with OpenSSL's EVP_MAC functions. The constructor sets the digest and the key
 * once. Update then feeds a message in pieces, and Final returns its signature and restarts the
 * context with the same key, so the next message can follow at once. A failed OpenSSL call throws.
 */
#include "client/core/data/Hmac.h"

#include <openssl/core_names.h>
#include <openssl/evp.h>

#include <stdexcept>

#include "client/core/data/Digest.h"

namespace Hux {
namespace {

void Check(int result) {
  if (result != 1) throw std::runtime_error("a message could not be signed");
}

EVP_MAC_CTX* NewContext() {
  // Fetched on first use and kept until the program ends, because a fetch is a slow lookup.
  static EVP_MAC* const mac = EVP_MAC_fetch(nullptr, OSSL_MAC_NAME_HMAC, nullptr);
  return EVP_MAC_CTX_new(mac);
}

}  // namespace

Hmac::Hmac(const Digest& digest, engine::BytesView key) : _mac(NewContext(), EVP_MAC_CTX_free) {
  std::string name = digest.Implementation().AlgorithmName();
  // The parameter only points to the characters of `name`, which must therefore live until
  // EVP_MAC_init returns. Size 0 makes OpenSSL measure the string.
  const OSSL_PARAM parameters[] = {OSSL_PARAM_construct_utf8_string(OSSL_MAC_PARAM_DIGEST, name.data(), 0),
                                   OSSL_PARAM_construct_end()};
  // An empty key needs a pointer, too, because null stands for the previous key.
  static constexpr std::uint8_t empty = 0;
  Check(EVP_MAC_init(_mac.get(), key.empty() ? &empty : key.data(), key.size(), parameters));
}

Hmac Hmac::Sha1(engine::BytesView key) { return {Digest::Sha1(), key}; }

std::size_t Hmac::DigestSize() const { return EVP_MAC_CTX_get_mac_size(_mac.get()); }

Hmac& Hmac::Reset() {
  Check(EVP_MAC_init(_mac.get(), nullptr, 0, nullptr));
  return *this;
}

Hmac& Hmac::Update(engine::BytesView data) {
  Check(EVP_MAC_update(_mac.get(), data.data(), data.size()));
  return *this;
}

engine::Bytes Hmac::Final() {
  engine::Bytes mac(DigestSize());
  std::size_t size = 0;
  Check(EVP_MAC_final(_mac.get(), mac.data(), &size, mac.size()));
  Reset();
  return mac;
}

}  // namespace Hux
