// Setup of the root of all screens, the loading screen and the busy blockers, before the first window opens.
#include <algorithm>

#include "client/assets/Assets.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Debug.h"
#include "client/core/runtime/SafeAction.h"
#include "client/core/runtime/Util.h"
#include "client/ui/widgets/UiRoot.h"
#include "client/ui/window/blockers/BusyBlockerManager.h"
#include "client/ui/window/blockers/FullScreenBlocker.h"
#include "client/ui/window/layers/WindowLayerManager.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Log.h"

namespace Hux {

using engine::SceneObject;
using UI::WindowLayerManager;

// InitializeLoadingScreen opens the window under this name, and the methods below find it again by
// the same name.
static constexpr const char* kLoadingScreen = "Loading_Screen";

static const WindowLayer* Layer(const char* name) { return WindowLayerManager::Instance()->GetByName(name); }

// Needs the WindowLayerManager, and without it logs an error and never calls back. Depending on
// the configuration, the steps run one after another in this call or in a routine that waits
// between them.
void WindowManager::Initialize(const Action<>& completionCallback) {
  if (!WindowLayerManager::Instance()) {
    engine::log::Error("Hux.UI.WindowLayerManager.Initialize must be called before creating the WindowManager.");
    return;
  }
  if (Config.InitializeAsynchronously) {
    StartRoutine(DoInitializationAsync(completionCallback));
    return;
  }
  // The order matters: CreateUiRoot finds the camera, the input blocker and the layer containers
  // are attached to it, and the system windows need the stacks and containers of their layers.
  storedWindowData.clear();
  CreateWindowStacks();
  CreateUiRoot({});
  CreateWindowInputBlocker({});
  CreateWindowLayerObjects();
  InitializeLoadingScreen({});
  InitializeBusyBlocker({});
  if (completionCallback) completionCallback();
}

// Takes the callback by value, because the routine goes on after the caller's argument may be
// gone.
engine::Routine WindowManager::DoInitializationAsync(Action<> completionCallback) {
  // The routine and the callbacks share this count. It is set before each step starts, so a
  // callback that comes immediately is counted too, and the wait after it ends at once.
  const auto pendingCount = std::make_shared<int>(1);
  const auto isDone = [pendingCount] { return *pendingCount == 0; };
  const Action<> done = [pendingCount] { --*pendingCount; };
  storedWindowData.clear();
  CreateWindowStacks();
  CreateUiRoot(done);
  // Without a prefab, CreateUiRoot does not call back and the routine stays here, so no later step
  // runs without a camera.
  co_await engine::Until(isDone);

  *pendingCount = 1;
  CreateWindowInputBlocker(done);
  co_await engine::Until(isDone);
  Debug::Log("DoInitialization > WindowInputBlocker created: {0}", InputBlocker()->ObjectName());

  *pendingCount = 2;
  // The count is 2 because two of these calls get the callback. The containers are created
  // directly and must exist before windows open on their layers.
  CreateWindowLayerObjects();
  InitializeLoadingScreen(done);
  InitializeBusyBlocker(done);
  co_await engine::Until(isDone);
  if (completionCallback) completionCallback();
}

void WindowManager::CreateWindowStacks() {
  windowStacks.clear();
  // Layers without windows get an empty stack too.
  for (const WindowLayer* layer : GetWindowLayers()) windowStacks[layer] = {};
}

void WindowManager::CreateUiRoot(const Action<>& creationCompleteCallback) {
  const Action<SceneObject*> onLoaded = SafeAction::Wrap(this, [this, creationCompleteCallback](SceneObject* prefab) {
    if (!prefab) return;  // already logged; no window can be shown without the root
    uiRoot = prefab->Instantiate();
    uiRoot->SetName("HuxUI_Root");
    uiCamera = Util::GetObjectExactMatch(uiRoot, "Camera");
    // The root becomes a child of this object, so it outlives a change of scene together with the
    // manager.
    Owner().KeepAcrossScenes();
    uiRoot->SetParent(&Owner());
    uiPreloadContainer = SceneObject::Create("PreloadContainer", uiCamera.Get());
    // Objects on this layer are not shown, which keeps preloaded windows out of sight.
    uiPreloadContainer->SetLayer(Window::Config.GUIDisabledLayer);
    // Looks up the manager on each call instead of capturing it, so the result is null once there
    // is no instance.
    UiRoot::find = [] { return Instance() ? Instance()->GetUiRoot() : nullptr; };
    if (creationCompleteCallback) creationCompleteCallback();
  });
  Assets::LoadNowOrAsync(Config.InitializeAsynchronously, "UI/Framework/HuxUI_Root", onLoaded);
}

void WindowManager::CreateWindowInputBlocker(const Action<>& completionCallback) {
  const auto onCreated = [this, completionCallback](WindowInputBlocker* blocker) {
    const auto& layers = *WindowLayerManager::Instance();
    windowInputBlocker = blocker;
    blocker->numLayers = layers.GetValue(layers.GetHighestBlockableLayer());
    if (completionCallback) completionCallback();
  };
  WindowInputBlocker::CreateInputBlocker(uiCamera, SafeAction::Wrap(this, onCreated));
}

void WindowManager::CreateWindowLayerObjects() {
  layerContainers.clear();
  layerDisabledReasons.clear();
  int value = 0;
  for (const WindowLayer* layer : GetWindowLayers()) {
    // The number in the name is the position of the layer, counted from 0, as in "0. Name" for the
    // first one.
    SceneObject* container = SceneObject::Create(fmt::format("{}. {}", value++, layer->Name), uiCamera.Get());
    container->SetLayer(Window::Config.GUILayer);
    container->SetLocalPosition({0, 0, layer->ZOffset});
    layerContainers[layer] = container;
    // An empty list means enabled. SetLayerEnabled refuses layers that have no list.
    layerDisabledReasons[layer] = {};
  }
}

// ---- Windows that are always there

static engine::Routine WaitForWindowToLoad(WindowInfoPtr windowInfo, Action<WindowInfoPtr> onLoadedCallback) {
  while (windowInfo->state != WindowInfo::State::Ready) co_await engine::NextFrame();
  // Ready also means that loading has failed, so the callback must check whether there is a
  // window.
  onLoadedCallback(windowInfo);
}

// Opens a window that is there from the start. The callback runs even if the window is missing, so
// that a missing template does not hold up the setup.
WindowInfoPtr WindowManager::OpenSystemWindow(const WindowLayer* layer, const std::string& name,
                                              const Action<>& initialized) {
  const WindowInfoPtr info = Open(layer, name, {}, {}, !Config.InitializeAsynchronously);
  const auto onLoaded = [this, initialized](const WindowInfoPtr& loaded) {
    // The normal course of opening may have initialized the window already, and this must not
    // happen twice.
    if (loaded->window && loaded->window->GetState() == Window::State::Uninitialized) InitializeWindow(loaded);
    if (initialized) initialized();
  };
  Coroutines::Run(WaitForWindowToLoad(info, SafeAction::Wrap(this, onLoaded)));
  return info;
}

void WindowManager::InitializeLoadingScreen(const Action<>& loadingScreenInitComplete) {
  OpenSystemWindow(Layer("Loading"), kLoadingScreen, loadingScreenInitComplete);
}

void WindowManager::InitializeBusyBlocker(const Action<>& loadingBusyBlockerInitComplete) {
  const Action<> initialized = [remaining = 2, loadingBusyBlockerInitComplete]() mutable {
    if (--remaining == 0 && loadingBusyBlockerInitComplete) loadingBusyBlockerInitComplete();
  };
  OpenSystemWindow(Layer("BusyBlocker"), BusyBlockerManager::Config.BlockerUiName, initialized);
  OpenSystemWindow(Layer("BusyBlocker"), FullScreenBlocker::FSBConfig.UiName, initialized);
}

// Keeps the loading screen open while at least one reason is left. Returns null if the window
// cannot be used yet, and then the reason is not recorded, so the caller has to ask again.
WindowInfoPtr WindowManager::ShowLoadingScreen(bool show, const std::string& reason) {
  const WindowLayer* layer = Layer("Loading");
  const WindowInfoPtr info = GetWindow(layer, kLoadingScreen);
  if (!info) {
    engine::log::Error("ShowLoadingScreen > Loading screen not found!");
    return nullptr;
  }
  if (!info->window) {
    engine::log::Error("ShowLoadingScreen > Loading screen window not ready!");
    return nullptr;
  }
  Window& window = *info->window;
  if (window.GetState() == Window::State::Uninitialized) {
    engine::log::Warning("ShowLoadingScreen > Loading screen window not initialized!");
    return nullptr;
  }
  if (window.GetState() == Window::State::WaitingForDependencies) {
    engine::log::Warning("ShowLoadingScreen > Loading screen window waiting for dependencies!");
    return nullptr;
  }

  // Unlike the reasons for disabling layers, a reason counts once here: after showing twice for
  // "a" and once for "b", hiding once for "a" and once for "b" closes the screen.
  const auto found = std::ranges::find(loadingScreenReasons, reason);
  const bool isKnown = found != loadingScreenReasons.end();
  if (show && !isKnown) {
    loadingScreenReasons.push_back(reason);
    // The screen is already shown for an earlier reason.
    if (loadingScreenReasons.size() > 1) return info;
    window.ShowWindow();
    NotifyStackChange(layer);
  } else if (!show) {
    if (isKnown) loadingScreenReasons.erase(found);
    // Another reason still needs the screen. If none is left, HideWindow is called even for a
    // reason that was never given.
    if (!loadingScreenReasons.empty()) return info;
    window.HideWindow();
    NotifyStackChange(layer);
  }
  return info;
}

bool WindowManager::IsLoadingScreenOpen() const {
  const WindowInfoPtr info = GetWindow(Layer("Loading"), kLoadingScreen);
  return info && info->window && info->window->GetState() == Window::State::Open;
}

// ---- Deferred screens

void WindowManager::AddDeferredScreen(const std::string& screenName, const WindowInitInfoPtr& initInfo) {
  deferredScreens.push_back({screenName, initInfo});
}

// Replaces the earlier list. The names are stored from the bottom of the stack to the top, the
// order in which OpenDeferredScreens opens them again.
void WindowManager::StoreScreensAsDeferred(bool preserveInitInfo) {
  deferredScreens.clear();
  for (const WindowInfoPtr& info : GetStack(Layer("Screen"))) {
    AddDeferredScreen(info->name, preserveInitInfo ? info->initData : nullptr);
  }
}

WindowManager::Windows WindowManager::OpenDeferredScreens(const Action<>& completionCallback) {
  // Starts at 1 for this method itself, so that screens that load during the loop cannot bring the
  // count to 0 too early. With two screens still loading it rises to 3, the last call of loaded()
  // makes it 2, and the two listeners bring it to 0.
  const auto pendingCount = std::make_shared<int>(1);
  const Action<> loaded = [pendingCount, completionCallback] {
    if (--*pendingCount == 0 && completionCallback) completionCallback();
  };
  Windows opened;
  // Empties the member first, so screens that are deferred while these open are kept for the next
  // call and do not disturb the loop.
  const auto screens = std::exchange(deferredScreens, {});
  for (const DeferredScreen& screen : screens) {
    // Compares addresses and not names, because the same screen may be in the list twice.
    const bool isTop = &screen == &screens.back();
    const WindowInfoPtr info = Open(Layer("Screen"), screen.name, screen.initInfo);
    opened.push_back(info);
    if (info->state == WindowInfo::State::Ready) {
      if (info->screenObject) info->screenObject->SetActive(false);
      continue;
    }
    ++*pendingCount;
    info->AddListenerOnce(WindowInfo::Event::Loaded, [isTop, loaded](WindowInfoPtr info) {
      if (!isTop) info->screenObject->SetActive(false);
      loaded();
    });
  }
  loaded();
  return opened;
}

}  // namespace Hux
