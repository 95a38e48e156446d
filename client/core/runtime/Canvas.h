#pragma once

#include <string>

namespace Hux {

struct Canvas {
  // Opens the address in the platform's program for it, such as the browser. An empty address does nothing.
  static void OpenURL(const std::string& url);
};

}  // namespace Hux
