#pragma once

#include <string>

namespace Hux {

struct Canvas {
  // Opens the URL in the platform's default program for it, such as the browser. Does nothing if the URL is empty.
  static void OpenURL(const std::string& url);
};

}  // namespace Hux
