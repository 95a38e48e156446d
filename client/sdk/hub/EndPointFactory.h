#pragma once

#include <memory>
#include <string>

#include "client/sdk/hub/EndPointOptions.h"

namespace Hux::Zentro {

class EndPoint;

struct EndPointFactory {
  // Creates an HttpEndPoint for http and https, or a WebSocketEndPoint, which also supports RPC, for ws and wss. Throws
  // for other schemes.
  static std::unique_ptr<EndPoint> Create(const std::string& url, EndPointOptions options);
};

}  // namespace Hux::Zentro
