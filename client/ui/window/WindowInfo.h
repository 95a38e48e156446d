#pragma once

#include <array>
#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/ui/window/layers/WindowLayer.h"
#include "engine/scene/SceneObject.h"

namespace Hux {

class UIControlGraph;
class Window;

// What the opener passes to a window. A screen that needs more derives its own struct:
//
//   struct HarvesterInitInfo : WindowInitInfo { int building = 0; };
struct WindowInitInfo {
  virtual ~WindowInitInfo() = default;

  std::string sourceName;  // name of the opener; on most layers, each opener gets its own instance of a window
  engine::Value data;
};
using WindowInitInfoPtr = std::shared_ptr<WindowInitInfo>;

class WindowInfo;
using WindowInfoPtr = std::shared_ptr<WindowInfo>;

// The record of a window, created as soon as Open is called. The window manager updates it. Others can add listeners,
// and keep the record after the window has closed. Listeners are called in the order in which they were added; those
// that are added during an event wait for the next one. Exceptions from listeners affect neither the window nor other
// listeners.
class WindowInfo : public std::enable_shared_from_this<WindowInfo> {
 public:
  // State of the template; Ready even if it failed to load.
  enum class State { Initializing, Loading, Ready, Destroyed };
  // Listeners receive this WindowInfo.
  enum class Event { Loaded, Closed, TransitionInBegin, TransitionInEnd, TransitionOutBegin, TransitionOutEnd };

  WindowInfo(std::string name, const WindowLayer* layer, WindowInitInfoPtr initData = {},
             WindowInitInfoPtr closingData = {}, const Action<WindowInfoPtr>& closeCallback = {});

  std::string name;  // name of the template in the layer's folder
  const WindowLayer* layer;
  WindowInitInfoPtr initData;                     // may be null
  WindowInitInfoPtr closingData;                  // data passed when this window, or one above it, was closed
  engine::Ref<engine::SceneObject> screenObject;  // the copy of the template; null until it has loaded
  engine::Ref<Window> window;
  engine::Ref<UIControlGraph> controlGraph;
  State state = State::Initializing;
  bool replacesAnother = false;  // true: is only shown after closing windows have faded out

  void AddListener(Event e, const Action<WindowInfoPtr>& callback);
  void AddListenerOnce(Event e, const Action<WindowInfoPtr>& callback);
  void RemoveListener(Event e, const Action<WindowInfoPtr>& callback);
  void RemoveAllListeners(Event e);
  void Emit(Event e);

  bool IsActive() const;  // whether its window has loaded, and is neither hidden nor closed
  void GetLayerPanelDepths(int& minDepth, int& maxDepth) const;  // range of panel depths for its layer
  void SetWindowName(std::string value) { name = std::move(value); }
  bool IsFrom(std::string_view sourceName) const { return initData && initData->sourceName == sourceName; }

 private:
  struct Listener {
    Action<WindowInfoPtr> callback;
    bool isOnce;
  };
  using Listeners = std::vector<Listener>;
  Listeners& ListenersFor(Event e) { return listeners_.at(static_cast<std::size_t>(e)); }

  std::array<Listeners, 6> listeners_;  // by event
};

}  // namespace Hux
