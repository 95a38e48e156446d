#pragma once

#include <memory>
#include <string_view>

#include "engine/core/Bytes.h"

struct evp_mac_ctx_st;

namespace Hux {

class Digest;

// Signs one message after another under one key. One thread at a time.
class Hmac {
 public:
  // Throws if HMAC does not support the digest, such as FNV.
  Hmac(const Digest& digest, engine::BytesView key);
  static Hmac Sha1(engine::BytesView key);

  std::size_t DigestSize() const;

  Hmac& Reset();  // forgets what was fed, keeps the key
  Hmac& Update(std::string_view data) { return Update(engine::AsBytes(data)); }
  Hmac& Update(engine::BytesView data);
  engine::Bytes Final();  // of everything since the last Final or Reset; the next message may follow at once
  engine::Bytes Hash(engine::BytesView data) { return Update(data).Final(); }

 private:
  std::unique_ptr<evp_mac_ctx_st, void (*)(evp_mac_ctx_st*)> _mac;
};

}  // namespace Hux
