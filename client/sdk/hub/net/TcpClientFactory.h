#pragma once

#include <memory>
#include <stop_token>
#include <string_view>

#include "client/sdk/hub/net/ITcpClient.h"

namespace Hux::Net {

// Makes connections, and knows the certificates that servers must show: a server is trusted when its chain of
// certificates reaches one of these, and when it proves the name by which it was called. No other authority counts.
class TcpClientFactory {
 public:
  static std::unique_ptr<ITcpClient> Create(bool secure, std::stop_token stop = {});  // a stop ends every wait

  // A certificate in DER. One that is none is logged and left out. Before the first connection.
  static void AddCertificate(engine::BytesView der);
  static void LoadCertStore(std::string_view folder);  // of texts, each with one certificate in PEM
};

}  // namespace Hux::Net
