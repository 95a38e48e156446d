#pragma once

#include <string>

#include "engine/core/Bytes.h"

namespace Hux::Zentro {

struct EndPointOptions {
  engine::Bytes Key = {};     // signs requests; empty: they go unsigned
  std::string Protocol = {};  // of the WebSocket, if there is one
  bool KeepAlive = false;
  std::string KeepAliveUrl = {};  // the path of its pings
  int KeepAliveInterval = 0;      // in seconds
  int ActivityTimeout = 0;        // of its socket, in milliseconds; 0: none
};

}  // namespace Hux::Zentro
