#include "client/ui/window/WindowInfo.h"

#include "client/ui/window/WindowManager.h"
#include "engine/core/Enum.h"
#include "engine/core/NotifyAll.h"

namespace Hux {

WindowInfo::WindowInfo(std::string name, const WindowLayer* layer, WindowInitInfoPtr initData,
                       WindowInitInfoPtr closingData, const Action<WindowInfoPtr>& closeCallback)
    : name(std::move(name)), layer(layer), initData(std::move(initData)), closingData(std::move(closingData)) {
  AddListenerOnce(Event::Closed, closeCallback);
}

void WindowInfo::AddListener(Event e, const Action<WindowInfoPtr>& callback) { ListenersFor(e).always += callback; }
void WindowInfo::AddListenerOnce(Event e, const Action<WindowInfoPtr>& callback) { ListenersFor(e).once += callback; }
void WindowInfo::RemoveListener(Event e, const Action<WindowInfoPtr>& callback) { ListenersFor(e).always -= callback; }
void WindowInfo::RemoveAllListeners(Event e) { ListenersFor(e) = {}; }

void WindowInfo::Emit(Event e) {
  const WindowInfoPtr self = shared_from_this();
  const auto eventName = [&] { return fmt::format("{} of window {}", engine::EnumName(e), name); };
  const Action<WindowInfoPtr> listeners = std::exchange(ListenersFor(e).once, {});
  engine::NotifyAll(eventName, listeners, self);
  engine::NotifyAll(eventName, ListenersFor(e).always, self);
}

bool WindowInfo::IsActive() const {
  return window && window->GetState() != Window::State::Closed && window->GetState() != Window::State::Destroying;
}

void WindowInfo::GetLayerPanelDepths(int& minDepth, int& maxDepth) const {
  const int perLayer = WindowManager::Config.PanelDepthPerLayer, value = static_cast<int>(*layer);
  minDepth = value * perLayer;
  maxDepth = (value + 1) * perLayer - 2;
}

}  // namespace Hux
