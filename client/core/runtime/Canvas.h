#pragma once

#include <string>

#include "client/core/runtime/Action.h"

namespace Hux {

struct Canvas {
  // Opens the address in the platform's program for it, such as the browser. An empty address does nothing.
  static void OpenURL(const std::string& url);

  static inline Action<std::string> NotOpened;  // called if nothing can show this address, so that the player is told
};

}  // namespace Hux
