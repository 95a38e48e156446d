/*
 * Puts windows on per-layer stacks and shows them when their turn comes. Opening pushes a
 * WindowInfo entry at once; the template is loaded next, and CompleteOpenWindowInternal then
 * attaches the window to its layer in state Uninitialized. OnUpdate does the showing: persistent
 * layers initialize all waiting windows, other layers only the top one, after those below it are
 * hidden. Updates switch themselves off when nothing is left to do, so code that changes a stack
 * has to end in NotifyStackChange, which switches them on again.
 */
#include "client/ui/window/WindowManager.h"

#include <algorithm>
#include <functional>
#include <ranges>

#include "client/assets/Assets.h"
#include "client/core/runtime/Debug.h"
#include "client/core/runtime/SafeAction.h"
#include "client/core/runtime/Util.h"
#include "client/ui/window/focus/UIControlGraph.h"
#include "client/ui/window/layers/WindowLayerManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"

namespace Hux {

REGISTER_CLASS(WindowManager, engine::Component);

using engine::Ref;
using engine::SceneObject;

static Ref<WindowManager> instance;

WindowManager* WindowManager::Instance() { return instance.Get(); }

void WindowManager::OnCreate() { instance = this; }

// ---- Opening

// A window that failed to load stays on the stack until it is closed or another one is opened, but is ignored.
static bool HasFailed(const WindowInfoPtr& info) { return info->state == WindowInfo::State::Ready && !info->window; }

// Searches from the top down. With A open and a failed B above it, the result is A, so a failed
// window does not keep the one below from returning. An entry that is still loading does count as
// the top, although its `window` is null.
WindowInfoPtr WindowManager::GetTop(const WindowLayer* layer) const {
  return engine::FindIf(std::views::reverse(StackOf(layer)), std::not_fn(HasFailed));
}

// Tries three sources in turn: an entry already on the stack, a preloaded window, and finally a
// fresh load.
WindowInfoPtr WindowManager::Open(const WindowLayer* layer, const std::string& name, const WindowInitInfoPtr& initData,
                                  const Action<WindowInfoPtr>& closeCallback, bool forceSyncLoad) {
  if (!layer) throw std::invalid_argument(fmt::format("Request to open window named '{}' on null layer!", name));
  // Lets windows that failed to load try again, because their templates may be available by now.
  std::erase_if(windowStacks.at(layer), HasFailed);
  // Persistent layers skip this search, so they can hold several windows of the same name. A
  // reused entry is returned as it is: only one whose window is Closed, such as a covered one,
  // moves to the top.
  if (const WindowInfoPtr existing = layer->Persistent ? nullptr : FindOpen(layer, name, initData)) {
    if (existing->window && existing->window->GetState() == Window::State::Closed) {
      Debug::Log("Open Existing Closed Window > {0} > {1}", layer->Name, name);
      OpenExistingWindowInternal(existing);
    } else {
      Debug::Log("Open called on Window that is already open > {0} > {1}", layer->Name, name);
    }
    return existing;
  }

  Debug::Log("Open > {0} > {1}", layer->Name, name);
  for (const Ref<Window>& preloaded : preloadedWindows) {
    // A preloaded window may have been destroyed in the meantime, which leaves a null reference in
    // the list.
    if (!preloaded || preloaded->Info()->name != name || preloaded->Info()->layer != layer) continue;
    Debug::Log("Opening preloaded screen > {0} > {1}", layer->Name, name);
    // Copied out of the list because the erase below invalidates `preloaded`. Changing the list
    // inside the loop works only because this branch always returns.
    Window* window = preloaded.Get();
    const WindowInfoPtr info = window->Info();
    // PreloadWindow created the entry without data or callback, so both are filled in now.
    info->initData = initData;
    info->AddListenerOnce(WindowInfo::Event::Closed, closeCallback);
    std::erase(preloadedWindows, Ref<Window>(window));
    // Has to come before CompleteOpenWindowInternal, which closes a window whose entry is not on
    // the stack.
    windowStacks.at(layer).Push(info);
    // Sets `info->window`. Until then the entry is Ready without a window, which HasFailed takes
    // for a failed load, so nothing should run between the push and this call.
    CompleteOpenWindowInternal(info, window);
    return info;
  }

  const auto info = std::make_shared<WindowInfo>(name, layer, initData, nullptr, closeCallback);
  OpenWindowInternal(info, forceSyncLoad);
  return info;
}

WindowInfoPtr WindowManager::Open(std::string_view layer, const std::string& name, const WindowInitInfoPtr& initData,
                                  const Action<WindowInfoPtr>& closeCallback, bool forceSyncLoad) {
  const WindowLayer* windowLayer = UI::WindowLayerManager::Instance()->GetByName(layer);
  if (!windowLayer) throw std::invalid_argument(fmt::format("Unknown layer '{}' for the window '{}'", layer, name));
  return Open(windowLayer, name, initData, closeCallback, forceSyncLoad);
}

// Entries that are still loading match too, so a second Open during the load returns the first
// entry instead of loading the window twice. If `source` is empty, the name alone decides.
WindowInfoPtr WindowManager::FindOpen(const WindowLayer* layer, const std::string& name,
                                      const WindowInitInfoPtr& initData) const {
  const std::string source = initData ? initData->sourceName : "";
  const Stack& stack = StackOf(layer);
  return engine::FindIf(stack, [&](const WindowInfoPtr& info) {
    if (info->window && info->window->isClosing) return false;  // a closing window can't be reopened
    return info->name == name && (source.empty() || info->IsFrom(source));
  });
}

void WindowManager::OpenWindowInternal(const WindowInfoPtr& info, bool forceSyncLoad) {
  // Must run before the push: afterwards the top would be `info` itself, which is Loading, and
  // every opening would be reported.
  ReportIfTopIsLoading(*info);
  info->state = WindowInfo::State::Loading;
  // Pushed before loading, so the order on the stack follows the order of the calls and not the
  // time each template takes.
  windowStacks.at(info->layer).Push(info);
  LoadWindowObject(info, forceSyncLoad, [this, info](Window* window) {
    // Set even if loading failed. Ready together with a null window is how HasFailed recognizes
    // the failure.
    info->state = WindowInfo::State::Ready;
    if (window) CompleteOpenWindowInternal(info, window);
  });
}

// Only logs; the opening goes on regardless. Persistent layers are exempt, as their windows don't
// wait for a single top window.
void WindowManager::ReportIfTopIsLoading(const WindowInfo& next) const {
  const WindowInfoPtr topWindow = next.layer->Persistent ? nullptr : Peek(next.layer);
  if (!topWindow || topWindow->state == WindowInfo::State::Ready) return;
  Debug::LogError(
      "WindowManager.OpenWindowInternal is trying to OpenWindow while top of stack is still initializing! "
      "NewWindow: {0} TopWindow: {1}",
      next.name, topWindow->name);
}

// Loads a window and passes it to the callback, or null if there is no such window. Does not call back if the window is
// closed while it is loading.
void WindowManager::LoadWindowObject(const WindowInfoPtr& info, bool forceSyncLoad,
                                     const Action<Window*>& readyCallback) {
  const std::string path = GetWindowPath(*info);
  // Stays blocked until the load has ended. The callback lifts the block first, before any of its
  // early exits.
  windowInputBlocker->BlockWindow(info, /*blockingEnabled=*/true);
  const Action<SceneObject*> onLoaded = SafeAction::Wrap(this, [this, info, path, readyCallback](SceneObject* prefab) {
    windowInputBlocker->BlockWindow(info, /*blockingEnabled=*/false);
    // CloseEntry sets this state when it closes an entry that has no window yet. Returning here
    // also keeps `readyCallback` from setting the state back to Ready.
    if (info->state == WindowInfo::State::Destroyed) {
      Assets::Unload(path);
      return;
    }
    // The callback still runs, with null, so that the entry leaves the Loading state and a preload
    // reports its completion.
    if (!prefab) engine::log::Error("Request to open window at '{}' which does not exist!", path);
    readyCallback(prefab ? MakeWindow(info, prefab) : nullptr);
  });
  Assets::LoadNowOrAsync(Config.LoadWindowTemplatesAsynchronously && !forceSyncLoad, path, onLoaded);
}

// Creates the window under the preload container, where it stays until it is opened. If the
// template has no Window component, the new object is destroyed, the template unloaded and null
// returned.
Window* WindowManager::MakeWindow(const WindowInfoPtr& info, SceneObject* prefab) {
  // Unlike Util::AddChild, keeps the layers of models.
  SceneObject* object = prefab->Instantiate(uiPreloadContainer.Get());
  object->SetName(info->name);
  auto* window = object->GetInChildren<Window>(engine::Inactive::Included);
  if (!window) {
    const std::string path = GetWindowPath(*info);
    engine::log::Error("No Window component found on '{}' loaded from '{}'", info->name, path);
    Util::Destroy(object);
    Assets::Unload(path);
    return nullptr;
  }
  // Links the window to its entry. The link back, `info->window`, is set only by
  // CompleteOpenWindowInternal, so a preloaded entry has none.
  window->windowInfo = info;
  window->SetState(Window::State::Uninitialized);
  info->screenObject = object;
  if (Config.AddMissingPanelsToWindows) AddMissingPanel(*object);
  return window;
}

// Adds the loaded window to its layer. The next update shows it.
void WindowManager::CompleteOpenWindowInternal(const WindowInfoPtr& info, Window* window) {
  info->screenObject = &window->Owner();
  info->window = window;
  info->controlGraph = &info->screenObject->GetOrAdd<UIControlGraph>();
  window->windowManager = this;
  window->windowInputBlocker = windowInputBlocker;
  // ActivateTop and InitializeAll look for this state to find windows that have yet to be shown.
  window->SetState(Window::State::Uninitialized);
  // Happens if CloseAll emptied the stack during the load: it drops entries without a window but
  // does not mark them Destroyed, so their load still arrives here.
  if (!IsInStack(info)) {
    Debug::LogWarning(
        "CompleteOpenWindowInternal > Request to open window named '{0}' on '{1}' it is not in the "
        "stack. Closing ...",
        info->name, info->layer->Name);
    window->CloseWindowExternal();
    Assets::Unload(GetWindowPath(*info));
    return;
  }
  SceneObject& object = window->Owner();
  Util::Parent(layerContainers.at(info->layer), &object);
  // Clears any offset, rotation or scale relative to the new parent, now that the window has left
  // the preload container.
  object.SetLocalPosition(engine::Vector3(0));
  object.SetLocalRotation(engine::kNoRotation);
  object.SetLocalScale(engine::Vector3(1));
  // If the step fails, the window below is not hidden on its behalf.
  if (!window->RunOpeningStep("OnAddedToStack", &Window::OnAddedToStack)) return;
  if (info->layer->Persistent && info->layer->BlocksInputBelow) {
    UpdatePanelDepthsForPersistentStacking(*info);
  } else {
    UpdatePanelDepths(*info);
  }
  HideCovered(info->layer);
  NotifyStackChange(info->layer);
}

// Starts hiding the window directly below the top without waiting for the next update. In a stack
// of three that is index 1; ActivateTop deals with deeper windows and with those still animating.
void WindowManager::HideCovered(const WindowLayer* layer) {
  const Stack& stack = StackOf(layer);
  if (layer->Persistent || stack.size() < 2) return;
  const WindowInfoPtr coveredWindow = stack[stack.size() - 2];
  if (coveredWindow->window && coveredWindow->window->GetState() == Window::State::Open)
    coveredWindow->window->HideWindow();
}

void WindowManager::OpenExistingWindowInternal(const WindowInfoPtr& info) {
  ReportIfTopIsLoading(*info);
  Stack& stack = windowStacks.at(info->layer);
  // Moves the entry to the top: opening A on [A, B, C] gives [B, C, A], and C is then hidden.
  // `info` must not be a reference into the stack, or the erase would change it; Open passes its
  // own copy.
  std::erase(stack, info);
  stack.Push(info);
  HideCovered(info->layer);
  NotifyStackChange(info->layer);
}

// The entry is on no stack while it is preloaded. Open finds it through `preloadedWindows` by name
// and layer.
WindowInfoPtr WindowManager::PreloadWindow(const WindowLayer* layer, const std::string& name,
                                           const Action<>& preloadComplete) {
  Debug::Log("PreloadWindow > {0} ", name);
  const auto info = std::make_shared<WindowInfo>(name, layer);
  LoadWindowObject(info, /*forceSyncLoad=*/false, [this, info, preloadComplete](Window* window) {
    info->state = WindowInfo::State::Ready;
    if (window) {
      // Listed before anyone is told, so that the callback can already open the window.
      preloadedWindows.emplace_back(window);
      window->Try("OnPreloadComplete", &Window::OnPreloadComplete);
    }
    engine::NotifyAll("the callback of WindowManager.PreloadWindow", preloadComplete);
  });
  return info;
}

// Unlike Open, does not look for an open or preloaded window of that name but loads a new one,
// unless the layer is empty.
WindowInfoPtr WindowManager::Replace(const WindowLayer* layer, const std::string& name,
                                     const WindowInitInfoPtr& initData, const Action<WindowInfoPtr>& closeCallback,
                                     bool forceSyncLoad) {
  const WindowInfoPtr topWindow = Peek(layer);
  if (!topWindow) return Open(layer, name, initData, closeCallback, forceSyncLoad);
  const auto info = std::make_shared<WindowInfo>(name, layer, initData, nullptr, closeCallback);
  // Makes InitializeAll hold the new window back while a window on the layer is closing.
  info->replacesAnother = true;
  // Closed before the new entry is pushed. If the old window was still loading, it is gone by
  // then, and ReportIfTopIsLoading does not complain about it.
  CloseEntry(topWindow, {});
  OpenWindowInternal(info, forceSyncLoad);
  return info;
}

// ---- Showing windows

void WindowManager::OnUpdate() {
  // Reset first, so that a change made by a callback during this pass leads to one more update.
  hasChanged = false;
  bool isBusy = false;
  for (const WindowLayer* layer : GetWindowLayers()) {
    if (layer->Name == "Loading") continue;  // shown by ShowLoadingScreen
    const bool isLayerBusy = layer->Persistent ? InitializeAll(layer) : ActivateTop(layer);
    isBusy |= isLayerBusy;
  }
  if (!isBusy && !hasChanged) SetEnabled(false);
}

bool WindowManager::InitializeAll(const WindowLayer* layer) {
  // A copy, because initializing a window can run code that opens or closes others.
  const Stack stack = GetStack(layer);
  const auto isClosing = [](const WindowInfoPtr& info) { return info->window && info->window->isClosing; };
  const bool isAnyClosing = std::ranges::any_of(stack, isClosing);
  bool hasInitialized = false;
  for (const WindowInfoPtr& info : stack) {
    if (!info->window || info->window->GetState() != Window::State::Uninitialized) continue;
    // No need to report this as busy: when the closing window is gone, CloseEntry calls
    // NotifyStackChange, which starts the updates again.
    if (info->replacesAnother && isAnyClosing) continue;
    InitializeWindow(info);
    hasInitialized = true;
  }
  if (hasInitialized) NotifyStackChange(layer);
  return hasInitialized;
}

// Shows the top window once all windows below it are hidden. Returns true while there is something to wait for.
bool WindowManager::ActivateTop(const WindowLayer* layer) {
  using State = Window::State;
  const WindowInfoPtr topWindow = GetTop(layer);
  // A window that is still loading needs no polling, since CompleteOpenWindowInternal restarts the
  // updates.
  if (!topWindow || !topWindow->window) return false;
  const State state = topWindow->window->GetState();
  if (state == State::WaitingForDependencies || state == State::Animating) return true;
  if (state != State::Uninitialized && state != State::Closed) return false;

  // Stops at the first window that is not hidden yet and tries again in the next update. With [A
  // open, B open, C waiting], A is hidden first, then B unless it is hidden already, and only then
  // is C shown.
  for (const WindowInfoPtr& below : GetStack(layer)) {
    if (below == topWindow || !below->window) continue;
    const State belowState = below->window->GetState();
    // An Uninitialized window has never been shown, so it counts as hidden.
    if (belowState == State::Uninitialized || belowState == State::Closed) continue;
    if (belowState == State::Open) below->window->HideWindow();
    return true;
  }
  if (state == State::Closed) {
    // The window was initialized earlier and only covered since, so it returns without a second
    // Initialize.
    topWindow->window->WindowReEntryExternal();
  } else {
    InitializeWindow(topWindow);
  }
  NotifyStackChange(layer);
  // Nothing is left to wait for here, but NotifyStackChange has set `hasChanged`, so another
  // update follows and sees the new state.
  return false;
}

void WindowManager::InitializeWindow(const WindowInfoPtr& info) {
  info->screenObject->SetActive(true);
  info->window->Initialize(info, GetWindowData(*info));
}

// ---- Notifications

void WindowManager::NotifyStackChange(const WindowLayer* layer) {
  hasChanged = true;
  SetEnabled(true);
  // The blocker and the layers are updated before the listeners run, so that a listener asking for
  // the input handlers gets the current answer.
  UpdateInputBlocker();
  UpdateLayerVisibility();
  engine::NotifyAll("WindowManager.StackChangeNotification", StackChangeNotification, layer);
}

void WindowManager::NotifyWindowOpen(const WindowInfoPtr& info) {
  NotifyStackChange(info->layer);
  engine::NotifyAll("WindowManager.WindowOpenNotification", WindowOpenNotification, info);
}

// The stack change restarts the updates, which lets ActivateTop show a window that was waiting for
// this one to hide.
void WindowManager::NotifyWindowClose(const WindowInfoPtr& info) {
  NotifyStackChange(info->layer);
  engine::NotifyAll("WindowManager.WindowCloseNotification", WindowCloseNotification, info);
}

// The four transition notifications only inform listeners; they neither restart the updates nor
// refresh the input blocker.
void WindowManager::NotifyWindowTransitionInBegin(const WindowInfoPtr& info) {
  engine::NotifyAll("WindowManager.WindowTransitionInBeginNotification", WindowTransitionInBeginNotification, info);
}

void WindowManager::NotifyWindowTransitionInEnd(const WindowInfoPtr& info) {
  engine::NotifyAll("WindowManager.WindowTransitionInEndNotification", WindowTransitionInEndNotification, info);
}

void WindowManager::NotifyWindowTransitionOutBegin(const WindowInfoPtr& info) {
  engine::NotifyAll("WindowManager.WindowTransitionOutBeginNotification", WindowTransitionOutBeginNotification, info);
}

void WindowManager::NotifyWindowTransitionOutEnd(const WindowInfoPtr& info) {
  engine::NotifyAll("WindowManager.WindowTransitionOutEndNotification", WindowTransitionOutEndNotification, info);
}

void WindowManager::NotifyAppWantsClose() {
  engine::NotifyAll("WindowManager.AppWantsCloseNotification", AppWantsCloseNotification);
}

}  // namespace Hux
