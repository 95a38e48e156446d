#pragma once

#include <memory>
#include <stop_token>
#include <string_view>

#include "client/sdk/hub/net/ITcpClient.h"

namespace Hux::Net {

// Creates connections, and holds the trusted certificates: a server is trusted if its certificate chain reaches one of
// these, and if its own certificate is valid for the host name. No other authorities are trusted.
class TcpClientFactory {
 public:
  static std::unique_ptr<ITcpClient> Create(bool secure, std::stop_token stop = {});  // a stop request ends all waits

  // Adds a certificate in DER format. An invalid one is logged and skipped. Call this before the first connection.
  static void AddCertificate(engine::BytesView der);
  // Adds the certificates in a folder of text assets, one PEM certificate per file. Invalid ones are logged and
  // skipped.
  static void LoadCertStore(std::string_view folder);
};

}  // namespace Hux::Net
