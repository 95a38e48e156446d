#pragma once

#include <cstddef>
#include <memory>
#include <string_view>

#include "engine/core/Bytes.h"

struct evp_mac_ctx_st;

namespace Hux {

class Digest;

// Signs messages, one after another, with one key. Not thread-safe.
class Hmac {
 public:
  // Throws if HMAC does not support the digest, such as FNV.
  Hmac(const Digest& digest, engine::BytesView key);
  static Hmac Sha1(engine::BytesView key);

  std::size_t DigestSize() const;

  Hmac& Reset();  // drops the current message, keeps the key
  Hmac& Update(std::string_view data) { return Update(engine::AsBytes(data)); }
  Hmac& Update(engine::BytesView data);
  engine::Bytes Final();  // signature of all data since the last Final or Reset
  engine::Bytes Hash(engine::BytesView data) { return Update(data).Final(); }

 private:
  std::unique_ptr<evp_mac_ctx_st, void (*)(evp_mac_ctx_st*)> _mac;
};

}  // namespace Hux
