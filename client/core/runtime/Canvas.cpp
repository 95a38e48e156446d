#include "client/core/runtime/Canvas.h"

#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Debug.h"
#include "engine/platform/Platform.h"

namespace Hux {
namespace {

Coroutines::Routine TellWhenRefused(std::string url, std::shared_ptr<std::atomic<bool>> isRefused) {
  constexpr float kTimeout = 20;  // in seconds; later failures are ignored, as the player has seen the browser by then
  co_await engine::Until([&] { return isRefused->load(); }, kTimeout);
  if (*isRefused) Canvas::NotOpened(url);
}

}  // namespace

void Canvas::OpenURL(const std::string& url) {
  if (url.empty()) return;
  Debug::Log("Hux.Canvas > OpenURL: {0}", url);
  const auto isRefused = std::make_shared<std::atomic<bool>>(false);
  if (!engine::platform::OpenUrl(url, isRefused)) return NotOpened(url);
  Coroutines::Run(TellWhenRefused(url, isRefused));
}

}  // namespace Hux
