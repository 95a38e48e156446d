#pragma once

#include "engine/core/Json.h"

namespace Hux::Zentro {

class EndPoint;

class DeepLinkingAPI {
 public:
  static constexpr int DeepLinkingAPIVersion = 1;
  explicit DeepLinkingAPI(EndPoint& endPoint) : _endPoint(endPoint) {}
  // Tells the backend who referred the player. `referrers` is an array of tables, each with the "referrer" of a link,
  // and whether the game was installed with that link ("install").
  void AddReferrer(const engine::Json& referrers);

 private:
  EndPoint& _endPoint;
};

}  // namespace Hux::Zentro
