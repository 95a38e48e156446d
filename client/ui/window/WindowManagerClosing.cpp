// Closing windows, finding open ones, and the back button.
#include <algorithm>

#include "client/assets/Assets.h"
#include "client/core/runtime/Debug.h"
#include "client/core/runtime/Util.h"
#include "client/ui/window/critical/CriticalError.h"
#include "client/ui/window/layers/WindowLayerManager.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"

namespace Hux {

using engine::Ref;

// ---- Closing one window

static void MarkDestroyed(WindowInfo& info) {
  // Also cancels a load in progress: LoadWindowObject checks this state when the template arrives
  // and then unloads it.
  info.state = WindowInfo::State::Destroyed;
  Debug::Log("WindowInfo state set to Destroyed: {0}", info.name);
}

void WindowManager::Close(const WindowLayer* layer, std::string_view name, std::optional<std::string_view> sourceName,
                          const WindowInitInfoPtr& closingData) {
  Debug::Log("Close > {0} > {1}", layer->Name, name);
  // A copy, because closing runs callbacks that may change the real stack. The IsInStack test
  // below skips entries that such a callback has already removed.
  const Stack stack = GetStack(layer);
  // Counts down from the top: with three entries, `i` is 2, 1, 0. The test comes before the
  // decrement takes effect, so an empty stack ends the loop at once and the unsigned index is not
  // used after wrapping.
  for (std::size_t i = stack.size(); i-- > 0;) {
    const WindowInfoPtr& info = stack[i];
    if (info->name != name || (sourceName && !info->IsFrom(*sourceName)) || !IsInStack(info)) continue;
    // Stored before the closing starts, so that the window below has it when it returns. The
    // lowest entry has none below it.
    if (i > 0) stack[i - 1]->closingData = closingData;
    const bool isLoaded = static_cast<bool>(info->window);
    CloseEntry(info, [info] { MarkDestroyed(*info); });
    if (!isLoaded) continue;  // windows that were still loading don't count: the next one of that name closes, too
    // CloseEntry notifies only when the window has closed; this call announces that closing has
    // begun.
    NotifyStackChange(layer);
    return;
  }
}

void WindowManager::CloseTop(const WindowLayer* layer, const WindowInitInfoPtr& closingData) {
  Debug::Log("CloseTop > {0}", layer->Name);
  const Stack& stack = StackOf(layer);
  // Peek, unlike GetTop, also returns an entry that failed to load, so such an entry can be closed
  // too. The copy keeps the entry alive after it leaves the stack.
  const WindowInfoPtr topWindow = stack.Peek();
  if (!topWindow) return;
  // With three entries, the one at index 1 receives the data.
  if (stack.size() > 1) stack[stack.size() - 2]->closingData = closingData;
  CloseEntry(topWindow, {});
  NotifyStackChange(layer);
}

// Removes the entry from its stack and calls back: once its window has closed, or immediately if it has none.
void WindowManager::CloseEntry(const WindowInfoPtr& info, const Action<>& closed) {
  // Captures the entry by value, because it may have left its stack long before the window
  // finishes closing.
  const auto onClosed = [this, info, closed] {
    // False if another call has already removed it.
    const bool wasInStack = std::erase(windowStacks.at(info->layer), info) > 0;
    // Whoever removes the entry from the stack unloads its template, so it is unloaded once.
    // Without a window there is nothing to unload yet; LoadWindowObject does that when the load
    // ends.
    if (wasInStack && info->window) Assets::Unload(GetWindowPath(*info));
    if (closed) closed();
    NotifyStackChange(info->layer);
  };
  if (info->window) {
    info->window->CloseWindowExternal(onClosed);
  } else {
    // Marked before the callbacks run, so a load that finishes later is dropped.
    MarkDestroyed(*info);
    onClosed();
    // Without a window, the event is emitted here, after the entry has left the stack, so
    // listeners no longer find it there.
    info->Emit(WindowInfo::Event::Closed);
  }
}

// ---- Closing several windows

// Calls `done` once all operations have ended. Call `Add` when an operation starts, and operator() when it ends. One
// more operator() is needed after the last `Add`.
struct Countdown {
  explicit Countdown(Action<> done) : done(std::move(done)) {}
  void Add() { ++left; }
  void operator()() {
    if (--left == 0 && done) done();
  }
  // Starts at 1 for the final call. If two operations end as soon as they start, the count goes 1,
  // 2, 1, 2, 1, and only the final call brings it to 0. Starting at 0, the first operation would
  // already trigger `done`.
  int left = 1;
  Action<> done;
};

void WindowManager::CloseAll(const WindowLayer* layer, const Action<>& onCloseAllCallback, bool destroyImmediate) {
  // Shared with the callbacks of the windows, which can run after this method has returned.
  const auto countdown = std::make_shared<Countdown>([this, layer, onCloseAllCallback] {
    NotifyStackChange(layer);
    engine::NotifyAll("the callback of WindowManager.CloseAll", onCloseAllCallback);
  });
  // Empties the layer in one step. Windows that callbacks open from now on go to the new stack and
  // stay open, and CloseEntry finds its entry gone and leaves the unloading to this method.
  const Stack closing = std::exchange(windowStacks.at(layer), {});
  const auto destroy = [this](Window& window) {
    window.DestroyWindow(/*preventCloseCallback=*/true);
    Assets::Unload(GetWindowPath(*window.Info()));
  };
  // An earlier CloseAll may have emptied the stack while its windows are still closing. They are
  // then found only as children of the layer's container.
  if (closing.empty() && destroyImmediate) {
    for (Window* window : Util::FindAllComponents<Window>(layerContainers.at(layer))) {
      // Skips windows that are already being destroyed, so their templates are not unloaded twice.
      if (window->Info() && window->GetState() != Window::State::Destroying) destroy(*window);
    }
  }
  for (const WindowInfoPtr& info : closing) {
    if (disableAllWindowCloseCallbacks) info->RemoveAllListeners(WindowInfo::Event::Closed);
    // If it is still loading, CompleteOpenWindowInternal will close it, because its entry is no
    // longer on the stack.
    if (!info->window) continue;
    if (destroyImmediate) {
      destroy(*info->window);
      continue;
    }
    // Counted before the close starts, because the window might call back immediately.
    countdown->Add();
    info->window->CloseWindowExternal([this, info, countdown] {
      Assets::Unload(GetWindowPath(*info));
      (*countdown)();
    });
  }
  // Left out when destroying, so the count never reaches 0 and `onCloseAllCallback` is not called.
  if (!destroyImmediate) (*countdown)();
  // The stack is empty already, so listeners hear of it now, and again when the last window has
  // closed.
  NotifyStackChange(layer);
}

void WindowManager::CloseAll(const Action<>& onCloseAllCallback, bool forceDisableAllWindowCloseCallbacks,
                             const WindowLayer* ignore) {
  // Read by the CloseAll of each layer below. It stays set until the last layer is done, so
  // closing a single layer in the meantime drops the listeners as well.
  disableAllWindowCloseCallbacks = forceDisableAllWindowCloseCallbacks;
  const auto countdown = std::make_shared<Countdown>([this, onCloseAllCallback] {
    disableAllWindowCloseCallbacks = false;
    engine::NotifyAll("the callback of WindowManager.CloseAll", onCloseAllCallback);
  });
  for (const WindowLayer* layer : GetWindowLayers()) {
    if (layer == ignore || layer->IgnoresCloseAll) continue;
    // Each layer counts as one operation, however many windows it has.
    countdown->Add();
    CloseAll(layer, [countdown] { (*countdown)(); });
  }
  (*countdown)();
  // Preloaded windows are on no stack, so the loop above misses them. They are not counted, and
  // the callback does not wait for them.
  for (const Ref<Window>& window : std::exchange(preloadedWindows, {})) {
    if (!window) continue;
    // The path is worked out now, because the window may no longer exist when the callback runs.
    window->CloseWindowExternal([path = GetWindowPath(*window->Info())] { Assets::Unload(path); });
  }
}

void WindowManager::CloseAllImmediately() {
  disableAllWindowCloseCallbacks = false;  // because a CloseAll in progress will never reset it
  for (const WindowLayer* layer : GetWindowLayers()) {
    if (!layer->IgnoresCloseAll) CloseAll(layer, {}, /*destroyImmediate=*/true);
  }
  for (const Ref<Window>& window : std::exchange(preloadedWindows, {})) {
    if (!window) continue;
    Debug::Log("CloseAllImmediately > Destroying window: {0}", window->Info()->name);
    window->DestroyWindow(/*preventCloseCallback=*/true);
    Assets::Unload(GetWindowPath(*window->Info()));
  }
}

// ---- Errors

void WindowManager::ShowError(const std::string& errorDescription, const Action<WindowInfoPtr>& callback) {
  ShowError("ID_UI_ERROR_TITLE", errorDescription, callback);
}

void WindowManager::ShowError(const std::string& errorTitle, const std::string& errorDescription,
                              const Action<WindowInfoPtr>& callback) {
  ShowError(errorTitle, errorDescription, {"ID_UI_OK"}, callback);
}

void WindowManager::ShowError(const std::string& errorTitle, const std::string& errorDescription,
                              const std::vector<std::string>& buttons, const Action<WindowInfoPtr>& callback) {
  const WindowInfoPtr error = CriticalError::Open(errorTitle, errorDescription, /*showCloseButton=*/true, buttons);
  error->AddListenerOnce(WindowInfo::Event::Closed, callback);
}

// ---- Open windows

WindowInfoPtr WindowManager::GetWindow(const WindowLayer* layer, std::string_view windowName) const {
  // Finds entries that are loading or have failed as well, so the `window` of the result can be
  // null.
  const Stack& stack = StackOf(layer);
  return engine::Find(stack, windowName, &WindowInfo::name);
}

// Compares the entry itself and not its name, so two windows of the same name are told apart.
bool WindowManager::IsInStack(const WindowInfoPtr& info) const { return engine::Contains(StackOf(info->layer), info); }

// Persistent layers give their active windows from the lowest to the highest; other layers give
// one window at most.
WindowManager::Windows WindowManager::GetActiveWindowsOnLayer(const WindowLayer* layer) const {
  Windows active;
  if (layer->Persistent) {
    std::ranges::copy_if(StackOf(layer), std::back_inserter(active), &WindowInfo::IsActive);
  } else if (const WindowInfoPtr topWindow = GetTop(layer); topWindow && topWindow->IsActive()) {
    active.push_back(topWindow);
  }
  return active;
}

std::vector<const WindowLayer*> WindowManager::GetWindowLayers() {
  return UI::WindowLayerManager::Instance()->WindowLayers();
}

std::string WindowManager::GetWindowPath(const WindowLayer* layer, std::string_view windowName) const {
  // "HarvesterPopup" on the layer "Popup" gives "UI/Popups/HarvesterPopup". Loading and unloading
  // both use this path, so they must agree on it.
  return GetLayerPath(layer).append(windowName);
}

void WindowManager::BroadcastToWindows(const std::string& eventName, const engine::Value& parameter) {
  for (const WindowLayer* layer : GetWindowLayers()) {
    // Loops over a copy, so handlers may open and close windows. One opened on the same layer
    // meanwhile does not get the event.
    for (const WindowInfoPtr& info : GetStack(layer)) {
      if (!info->window) continue;
      engine::Guarded([&] { return fmt::format("{} in window {}", eventName, info->name); },
                      [&] { info->window->HandleBroadcastEvent(eventName, parameter); });
    }
  }
}

// ---- Window data

void WindowManager::SaveWindowData(const WindowInfo& info, engine::Value storedData) {
  // The name is the only key, so windows of the same name on different layers share their data.
  if (storedData.IsEmpty()) {
    storedWindowData.erase(info.name);
  } else {
    storedWindowData[info.name] = std::move(storedData);
  }
}

engine::Value WindowManager::GetWindowData(const WindowInfo& info) const {
  const auto found = storedWindowData.find(info.name);
  return found == storedWindowData.end() ? engine::Value() : found->second;
}

// ---- Input and the back button

// Returns the layers that touches can reach, highest first.
static std::vector<const WindowLayer*> LayersWithInput(const WindowInputBlocker& blocker) {
  auto layers = WindowManager::GetWindowLayers();
  const WindowLayer* lowest = blocker.GetBlockedLayer();
  // Drops the layers below the blocked one, which itself keeps its input: for A, B, C from the
  // bottom with B blocked, the result is C, B. With no blocked layer, nothing is dropped.
  layers.erase(layers.begin(), lowest ? std::ranges::find(layers, lowest) : layers.begin());
  std::ranges::reverse(layers);
  return layers;
}

WindowManager::Windows WindowManager::GetTopInputHandlers() const {
  Windows handlers;
  for (const WindowLayer* layer : LayersWithInput(*windowInputBlocker)) {
    const Windows activeWindows = GetActiveWindowsOnLayer(layer);
    handlers.insert(handlers.end(), activeWindows.begin(), activeWindows.end());
  }
  return handlers;
}

WindowInfoPtr WindowManager::GetBackButtonHandler() const {
  for (const WindowLayer* layer : LayersWithInput(*windowInputBlocker)) {
    // A layer that does not handle the button is passed over, and the search goes on below it.
    if (!layer->HandlesBackButton) continue;
    if (const Windows activeWindows = GetActiveWindowsOnLayer(layer); !activeWindows.empty())
      return activeWindows.back();
  }
  return nullptr;
}

bool WindowManager::CanPressBackButton() const {
  const WindowInfoPtr handler = GetBackButtonHandler();
  // The window must be fully open, so a press during its intro or outro does not count. An unset
  // AllowBackButtonPress permits the press, and it is asked only if there is an open handler.
  return handler && handler->window->GetState() == Window::State::Open &&
         (!Config.AllowBackButtonPress || Config.AllowBackButtonPress()) && handler->window->CanGoBack();
}

void WindowManager::HandleBackButton() {
  if (const WindowInfoPtr handler = GetBackButtonHandler()) handler->window->OnBackClicked();
}

}  // namespace Hux
