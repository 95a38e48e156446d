#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

class EndPoint;

class PushAPI {
 public:
  explicit PushAPI(EndPoint& endPoint) : _endPoint(endPoint) {}
  // Requests the address of the push socket. The callback gets an error or "", and a table with the address as
  // "websocket".
  void GetPushToken(Action<const std::string&, const engine::Json&> callback);

 private:
  EndPoint& _endPoint;
};

}  // namespace Hux::Zentro
