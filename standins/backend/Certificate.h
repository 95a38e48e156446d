#pragma once

#include <openssl/types.h>

#include <memory>
#include <string>

namespace standins {

// What a server shows to clients that speak TLS, as two texts in PEM form.
struct Certificate {
  std::string certificate;  // with those that vouch for it behind it, if there are any
  std::string key;

  // A new one that vouches for itself, for 127.0.0.1 and localhost. A client has to be told to trust it.
  static Certificate Make();
  std::shared_ptr<SSL_CTX> ServerSettings() const;  // throws when the texts are no certificate and its key
};

}  // namespace standins
