#pragma once

#include <openssl/types.h>

#include <memory>
#include <string>

namespace standins {

// What a server shows to clients that speak TLS, as two texts in PEM form.
struct Certificate {
  std::string certificate;  // with those that vouch for it behind it, but for one that vouches for itself
  std::string key;

  // A new one for these names. The issuer vouches for it, or else it does so itself, and a client has to be told to
  // trust whoever comes last.
  static Certificate Make(const std::string& names = "DNS:localhost,IP:127.0.0.1", const Certificate* issuer = nullptr,
                          int daysLeft = 365);
  std::shared_ptr<SSL_CTX> ServerSettings() const;  // throws when the texts are no certificate and its key
};

}  // namespace standins
