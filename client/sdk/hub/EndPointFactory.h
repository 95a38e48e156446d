#pragma once

#include <memory>
#include <string>

#include "client/sdk/hub/EndPointOptions.h"

namespace Hux::Zentro {

class EndPoint;

struct EndPointFactory {
  // The scheme of the URL determines the type: http, https, or ws and wss for an endpoint that also supports RPC.
  // Throws for other schemes.
  static std::unique_ptr<EndPoint> Create(const std::string& url, EndPointOptions options);
};

}  // namespace Hux::Zentro
