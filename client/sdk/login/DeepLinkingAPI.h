#pragma once

#include "engine/core/Json.h"

namespace Hux::Zentro {

class EndPoint;

class DeepLinkingAPI {
 public:
  static constexpr int DeepLinkingAPIVersion = 1;
  explicit DeepLinkingAPI(EndPoint& endPoint) : _endPoint(endPoint) {}
  // Takes a list of tables, with the "referrer" and whether it came with the "install".
  void AddReferrer(const engine::Json& referrers);

 private:
  EndPoint& _endPoint;
};

}  // namespace Hux::Zentro
