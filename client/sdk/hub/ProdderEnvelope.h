#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "client/sdk/hub/net/WebSocket.h"
#include "client/sdk/hub/ProdderMessage.h"

namespace Hux::Zentro {

// A message of the push socket and its route. The first frame contains the route, and then one property per line; the
// other frames are the data.
struct ProdderEnvelope {
  std::string route;
  std::shared_ptr<const ProdderMessage> message;

  static ProdderEnvelope Read(const Net::WebSocket::Frames& frames);        // throws if the first frame is invalid
  static std::string Write(std::string_view route, std::string_view text);  // returns the frame that a client sends
};

}  // namespace Hux::Zentro
