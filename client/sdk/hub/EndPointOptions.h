#pragma once

#include <string>

#include "engine/core/Bytes.h"

namespace Hux::Zentro {

struct EndPointOptions {
  engine::Bytes Key = {};     // signs requests; empty: requests are not signed
  std::string Protocol = {};  // subprotocol of the WebSocket, if there is one
  bool KeepAlive = false;
  std::string KeepAliveUrl = {};  // path for keep-alive pings
  int KeepAliveInterval = 0;      // in seconds
  int ActivityTimeout = 0;        // of the WebSocket, in milliseconds; 0: none
};

}  // namespace Hux::Zentro
