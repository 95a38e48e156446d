#pragma once

#include <memory>
#include <string>

#include "client/sdk/hub/net/WebSocket.h"
#include "client/sdk/hub/ProdderMessage.h"

namespace Hux::Zentro {

// A message of a push socket with the route that it takes. Its first frame names the route, and a property a line; the
// others are its data.
struct ProdderEnvelope {
  std::string route;
  std::shared_ptr<const ProdderMessage> message;

  static ProdderEnvelope Read(const Net::WebSocket::Frames& frames);        // throws where the first frame is not that
  static std::string Write(std::string_view route, std::string_view text);  // as a client sends it, in one frame
};

}  // namespace Hux::Zentro
