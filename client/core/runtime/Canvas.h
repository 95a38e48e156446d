#pragma once

#include <string>

namespace Hux {

struct Canvas {
  // Opens the page in the program that the platform has for it. An empty address does nothing.
  static void OpenURL(const std::string& url);
};

}  // namespace Hux
