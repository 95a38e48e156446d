#pragma once

#include <openssl/types.h>

#include <memory>
#include <string>

namespace standins {

// A TLS server's certificate and private key, both in PEM format.
struct Certificate {
  std::string certificate;  // followed by the chain of its issuers, without the self-signed root
  std::string key;

  // Creates a certificate for these names, signed by the issuer, or self-signed if there is none. Clients have to be
  // told to trust the root.
  static Certificate Make(const std::string& names = "DNS:localhost,IP:127.0.0.1", const Certificate* issuer = nullptr,
                          int daysLeft = 365);
  std::shared_ptr<SSL_CTX> ServerSettings() const;  // throws if the certificate or the key is invalid
};

}  // namespace standins
