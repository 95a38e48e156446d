#pragma once

#include <memory>
#include <string>

#include "client/sdk/hub/EndPointOptions.h"

namespace Hux::Zentro {

class EndPoint;

struct EndPointFactory {
  // By the address's scheme: http and https, or ws and wss for one that also calls procedures. Throws for others.
  static std::unique_ptr<EndPoint> Create(const std::string& url, EndPointOptions options);
};

}  // namespace Hux::Zentro
