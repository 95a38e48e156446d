#pragma once

#include <string_view>

#include "client/sdk/hub/EndPoint.h"

namespace Hux::Zentro {

// Asks the backend which on-demand content exists for this build.
class ODRAPI {
 public:
  static constexpr int ODRAPIVersion = 0;

  explicit ODRAPI(EndPoint& endPoint) : _api(endPoint) {}
  void AddData(Request& request) const;  // describes this build
  // Create requests that describe this build.
  [[nodiscard]] RequestPtr Get(std::string_view path) const;
  [[nodiscard]] RequestPtr Post(std::string_view path) const;
  void GetManifest(EndPoint::RPCCallback callback);  // receives an error to show to the player or "", and the reply

 private:
  EndPoint& _api;
};

}  // namespace Hux::Zentro
