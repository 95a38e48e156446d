/*
 * Hands a URL that is not empty to the platform's opener, after a debug log call.
 */
#include "client/core/runtime/Canvas.h"

#include "client/core/runtime/Debug.h"
#include "engine/platform/Platform.h"

namespace Hux {

void Canvas::OpenURL(const std::string& url) {
  if (url.empty()) return;
  Debug::Log("Hux.Canvas > OpenURL: {0}", url);
  engine::platform::OpenUrl(url);
}

}  // namespace Hux
