#pragma once

#include <string>
#include <string_view>

namespace Hux {

// RSA signatures: made with a private key, and checked with the public one. Signatures and keys are Base64; keys are in
// the binary format of `openssl rsa -outform DER`.
struct Rsa {
  static std::string Sign(std::string_view message, std::string_view privateKey);  // throws if the key is invalid
  static bool IsSigned(std::string_view message, std::string_view signature, std::string_view publicKey);
};

}  // namespace Hux
