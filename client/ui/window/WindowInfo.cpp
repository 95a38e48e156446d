/*
 * Keeps the listeners of a window's events and calls them, and derives the window's activity and
 * depth range. Window emits the events through this record, which can outlive it. Emit works on a
 * copy of the list, so listeners may change the lists while they are being called.
 */
#include "client/ui/window/WindowInfo.h"

#include <algorithm>

#include "client/ui/window/WindowManager.h"
#include "engine/core/Enum.h"
#include "engine/core/NotifyAll.h"

namespace Hux {

WindowInfo::WindowInfo(std::string name, const WindowLayer* layer, WindowInitInfoPtr initData,
                       WindowInitInfoPtr closingData, const Action<WindowInfoPtr>& closeCallback)
    : name(std::move(name)), layer(layer), initData(std::move(initData)), closingData(std::move(closingData)) {
  AddListenerOnce(Event::Closed, closeCallback);
}

void WindowInfo::AddListener(Event e, const Action<WindowInfoPtr>& callback) {
  if (callback) ListenersFor(e).push_back({callback, /*isOnce=*/false});
}

void WindowInfo::AddListenerOnce(Event e, const Action<WindowInfoPtr>& callback) {
  if (callback) ListenersFor(e).push_back({callback, /*isOnce=*/true});
}

// Removes one entry at most, so a callback that was added twice needs two calls. Listeners added
// with AddListenerOnce are not found.
void WindowInfo::RemoveListener(Event e, const Action<WindowInfoPtr>& callback) {
  Listeners& listeners = ListenersFor(e);
  const auto found =
      std::ranges::find_if(listeners, [&](const Listener& each) { return !each.isOnce && each.callback == callback; });
  if (found != listeners.end()) listeners.erase(found);
}

void WindowInfo::RemoveAllListeners(Event e) { ListenersFor(e).clear(); }

void WindowInfo::Emit(Event e) {
  // Keeps the record alive if a listener drops the last other reference. The record must be owned
  // by a shared_ptr.
  const WindowInfoPtr self = shared_from_this();
  const auto eventName = [&] { return fmt::format("{} of window {}", engine::EnumName(e), name); };
  const Listeners listeners = ListenersFor(e);
  // Removed before the calls, so a listener that emits the same event again does not run one-time
  // listeners twice.
  std::erase_if(ListenersFor(e), [](const Listener& each) { return each.isOnce; });
  for (const Listener& each : listeners) engine::NotifyAll(eventName, each.callback, self);
}

bool WindowInfo::IsActive() const {
  return window && window->GetState() != Window::State::Closed && window->GetState() != Window::State::Destroying;
}

void WindowInfo::GetLayerPanelDepths(int& minDepth, int& maxDepth) const {
  const int perLayer = WindowManager::Config.PanelDepthPerLayer, value = static_cast<int>(*layer);
  minDepth = value * perLayer;
  // With 20 depths per layer, layer 3 gets 60 to 78. Depth 79 stays free between it and layer 4,
  // which starts at 80.
  maxDepth = (value + 1) * perLayer - 2;
}

}  // namespace Hux
