#pragma once

#include <string>
#include <string_view>

namespace Hux {

// Signatures that only the owner of a private key can make and everybody can check who has the public one. All but the
// message is Base64: signatures, and keys in the binary forms that OpenSSL writes (`openssl rsa -outform DER`).
struct Rsa {
  static std::string Sign(std::string_view message, std::string_view privateKey);  // throws when the key is none
  static bool IsSigned(std::string_view message, std::string_view signature, std::string_view publicKey);
};

}  // namespace Hux
