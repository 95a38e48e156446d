#pragma once

#include <string_view>

#include "client/core/data/Crypto.h"

namespace Hux::Zentro {

// The secret key with which requests are signed.
struct Key {
  Key() = default;
  explicit Key(std::string_view secret) : Value(Crypto::CreateKey(secret)) {}
  engine::Bytes Value;
};

}  // namespace Hux::Zentro
