#pragma once

#include "client/sdk/hub/EndPoint.h"

namespace Hux::Zentro {

// Asks the backend which content on demand there is for this build.
class ODRAPI {
 public:
  static constexpr int ODRAPIVersion = 0;

  explicit ODRAPI(EndPoint& endPoint) : _api(endPoint) {}
  void GetManifest(EndPoint::RPCCallback callback);  // what went wrong, for the player, or nothing, and the reply

 private:
  EndPoint& _api;
};

}  // namespace Hux::Zentro
