/*
 * Signs messages and checks signatures with OpenSSL, using SHA-256 as the digest. Both directions
 * decode their key with ReadKey, which rejects other kinds of keys, and then process the whole
 * message in one call. Smart pointers own the OpenSSL objects, so these are freed on exceptions
 * too.
 */
#include "client/core/data/Rsa.h"

#include <openssl/evp.h>
#include <openssl/x509.h>

#include <memory>
#include <stdexcept>

#include "client/core/data/Encoding.h"

namespace Hux {
namespace {

using Key = std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)>;
using Context = std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)>;

template <class Read>
Key ReadKey(std::string_view base64, Read read) {
  const engine::Bytes bytes = Encoding::FromBase64String(base64);
  // The d2i functions move the pointer that they are given past the data they have read, so they
  // get a copy of it.
  const std::uint8_t* at = bytes.data();
  Key key(read(nullptr, &at, static_cast<long>(bytes.size())), EVP_PKEY_free);
  if (!key || EVP_PKEY_get_base_id(key.get()) != EVP_PKEY_RSA) throw std::invalid_argument("Not an RSA key");
  return key;
}

}  // namespace

std::string Rsa::Sign(std::string_view message, std::string_view privateKey) {
  const Key key = ReadKey(privateKey, d2i_AutoPrivateKey);
  const Context context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  const engine::BytesView data = engine::AsBytes(message);
  engine::Bytes signature(EVP_PKEY_get_size(key.get()));
  // Goes in as the size of the buffer and comes back as the length of the signature. A 2048-bit
  // key needs 256 bytes.
  std::size_t size = signature.size();
  if (EVP_DigestSignInit(context.get(), nullptr, EVP_sha256(), nullptr, key.get()) != 1 ||
      EVP_DigestSign(context.get(), signature.data(), &size, data.data(), data.size()) != 1) {
    throw std::runtime_error("a message could not be signed");
  }
  return Encoding::ToBase64String(engine::BytesView(signature).first(size));
}

bool Rsa::IsSigned(std::string_view message, std::string_view signature, std::string_view publicKey) try {
  const Key key = ReadKey(publicKey, d2i_PUBKEY);
  const engine::Bytes bytes = Encoding::FromBase64String(signature);
  const Context context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  const engine::BytesView data = engine::AsBytes(message);
  // Success is exactly 1. OpenSSL may also return negative numbers for errors, which would count
  // as true without the comparison.
  return EVP_DigestVerifyInit(context.get(), nullptr, EVP_sha256(), nullptr, key.get()) == 1 &&
         EVP_DigestVerify(context.get(), bytes.data(), bytes.size(), data.data(), data.size()) == 1;
} catch (const std::invalid_argument&) {
  // An unusable key means "not signed". Other exceptions reach the caller.
  return false;
}

}  // namespace Hux
