#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {
class EndPoint;
}

// Asks the backend for the player's bases.
class BaseAPI {
 public:
  static constexpr int BaseAPIVersion = 1;

  explicit BaseAPI(Hux::Zentro::EndPoint& endPoint) : _api(endPoint) {}
  // The callback receives an error, which is empty on success, and the list of bases.
  void FetchBases(Hux::Action<const std::string&, const engine::Json&> callback);

 private:
  Hux::Zentro::EndPoint& _api;
};
