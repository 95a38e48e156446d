#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

class EndPoint;

class PushAPI {
 public:
  explicit PushAPI(EndPoint& endPoint) : _endPoint(endPoint) {}
  // The address of the push socket: what went wrong, or nothing, and a table whose "websocket" it is.
  void GetPushToken(Action<const std::string&, const engine::Json&> callback);

 private:
  EndPoint& _endPoint;
};

}  // namespace Hux::Zentro
