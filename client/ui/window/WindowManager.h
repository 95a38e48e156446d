#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/data/Collections.h"
#include "client/ui/window/layers/WindowLayer.h"
#include "client/ui/window/Window.h"
#include "client/ui/window/WindowInfo.h"
#include "client/ui/window/WindowInputBlocker.h"

namespace Hux {

struct WindowManagerConfig {
  Function<bool> AllowBackButtonPress;  // if it is set and returns false, the back button closes no window
  bool AddMissingPanelsToWindows = true;
  bool LoadWindowTemplatesAsynchronously = true;
  bool InitializeAsynchronously = true;  // over several frames
  int PanelDepthPerLayer = 20;
};

// Opens every screen of the game as a window, by name, on one of the layers. Each layer has a stack of windows:
//
//   WindowManager::Instance()->Open("Popup", "HarvesterPopup");   // content/templates/UI/Popups/HarvesterPopup.json
//
// On most layers, only the top window is visible, and the one below returns when it closes; on persistent layers, all
// are visible. Layers must not be null, and must be from the current list of layers. Callbacks may open and close
// windows.
class WindowManager : public engine::Component {
 public:
  using Stack = Collections::Stack<WindowInfoPtr>;  // the top window is the last
  using Windows = std::vector<WindowInfoPtr>;

  static WindowManager* Instance();  // the latest instance, or null
  static inline WindowManagerConfig Config;

  // Creates the root of all screens, and opens the permanent windows: the loading screen and the busy blockers. The
  // layers must be loaded. No other window may open before the callback.
  void Initialize(const Action<>& completionCallback = {});

  // ---- Opening
  // Returns the WindowInfo immediately; its window follows when the template has loaded and all windows below are
  // hidden. If the same source has already opened this window on the layer, the existing window moves to the top
  // instead, unless it is closing or the layer is persistent.
  WindowInfoPtr Open(const WindowLayer* layer, const std::string& name, const WindowInitInfoPtr& initData = {},
                     const Action<WindowInfoPtr>& closeCallback = {}, bool forceSyncLoad = false);
  WindowInfoPtr Open(std::string_view layer, const std::string& name, const WindowInitInfoPtr& initData = {},
                     const Action<WindowInfoPtr>& closeCallback = {}, bool forceSyncLoad = false);
  // Closes the top window, then shows another one in its place.
  WindowInfoPtr Replace(const WindowLayer* layer, const std::string& name, const WindowInitInfoPtr& initData = {},
                        const Action<WindowInfoPtr>& closeCallback = {}, bool forceSyncLoad = false);
  // Loads a window in advance, so that opening it takes a single frame.
  WindowInfoPtr PreloadWindow(const WindowLayer* layer, const std::string& name, const Action<>& preloadComplete = {});

  // ---- Closing
  // Closes the topmost window with this name, and with this source if one is given. The window below receives
  // `closingData`.
  void Close(const WindowLayer* layer, std::string_view name, std::optional<std::string_view> sourceName = {},
             const WindowInitInfoPtr& closingData = {});
  void CloseTop(const WindowLayer* layer, const WindowInitInfoPtr& closingData = {});
  // `destroyImmediate` destroys the windows immediately, without any callbacks.
  void CloseAll(const WindowLayer* layer, const Action<>& onCloseAllCallback = {}, bool destroyImmediate = false);
  // Closes all windows, except on `ignore` and on layers with IgnoresCloseAll. Calls back when the last window is gone.
  void CloseAll(const Action<>& onCloseAllCallback = {}, bool forceDisableAllWindowCloseCallbacks = false,
                const WindowLayer* ignore = nullptr);
  void CloseAllImmediately();

  // ---- Open windows
  // Returns the lowest window of that name, or null.
  WindowInfoPtr GetWindow(const WindowLayer* layer, std::string_view windowName) const;
  bool IsInStack(const WindowLayer* layer, std::string_view name) const { return GetWindow(layer, name) != nullptr; }
  WindowInfoPtr Peek(const WindowLayer* layer) const { return StackOf(layer).Peek(); }  // the top window, or null
  Stack GetStack(const WindowLayer* layer) const { return StackOf(layer); }  // a copy, so loops may close windows
  Windows GetActiveWindowsOnLayer(const WindowLayer* layer) const;
  Windows GetTopInputHandlers() const;                       // windows that receive input now, highest layer first
  static std::vector<const WindowLayer*> GetWindowLayers();  // the lowest first
  std::string GetLayerPath(const WindowLayer* layer) const { return uiPath + layer->Name + "s/"; }
  std::string GetWindowPath(const WindowLayer* layer, std::string_view windowName) const;
  std::string GetWindowPath(const WindowInfo& info) const { return GetWindowPath(info.layer, info.name); }

  // ---- Errors that the player has to answer
  // The callback gets the error window once it has closed; CriticalError::GetPressedButtonIndex returns the button.
  void ShowError(const std::string& errorDescription, const Action<WindowInfoPtr>& callback = {});
  void ShowError(const std::string& errorTitle, const std::string& errorDescription,
                 const Action<WindowInfoPtr>& callback = {});
  void ShowError(const std::string& errorTitle, const std::string& errorDescription,
                 const std::vector<std::string>& buttons, const Action<WindowInfoPtr>& callback = {});

  // ---- Data that windows keep until they are opened again
  void SaveWindowData(const WindowInfo& windowInfo, engine::Value storedData);  // an empty value deletes it
  engine::Value GetWindowData(const WindowInfo& windowInfo) const;
  void ClearAllWindowData() { storedWindowData.clear(); }

  // ---- The back button
  WindowInfoPtr GetBackButtonHandler() const;  // null if no window handles it
  bool HasBackButtonHandler() const { return GetBackButtonHandler() != nullptr; }
  bool CanPressBackButton() const;
  void HandleBackButton();

  // ---- The loading screen, shown as long as any reason is set
  WindowInfoPtr ShowLoadingScreen(bool show, const std::string& reason);  // null if the loading screen is not ready
  bool IsLoadingScreenOpen() const;
  const std::vector<std::string>& GetLoadingScreenReasons() const { return loadingScreenReasons; }

  // ---- Screens that are closed for now, to be opened again later
  bool HaveDeferredScreens() const { return !deferredScreens.empty(); }
  void AddDeferredScreen(const std::string& screenName, const WindowInitInfoPtr& initInfo = {});
  void StoreScreensAsDeferred(bool preserveInitInfo);  // replaces the stored screens with the open ones
  void ClearDeferredScreens() { deferredScreens.clear(); }
  Windows OpenDeferredScreens(const Action<>& completionCallback = {});

  // ---- Disabling layers
  // The layer is disabled as long as any reason is set. Each reason must be withdrawn as often as it was given.
  void SetLayerEnabled(const WindowLayer* layer, bool enabled, const std::string& reason);
  void ResetLayersEnabled();
  bool IsLayerEnabled(const WindowLayer* layer) const;  // whether its windows can be visible now
  bool IsCovered(const WindowLayer* layer) const;       // whether a window above keeps the player from using it
  void UpdateLayerVisibility();
  void UpdateInputBlocker();

  void BroadcastToWindows(const std::string& eventName, const engine::Value& parameter = {});

  engine::SceneObject* GetUiRoot() const { return uiCamera.Get(); }  // parent of all screens
  engine::SceneObject* GetPreloadContainer() const { return uiPreloadContainer.Get(); }
  WindowInputBlocker* InputBlocker() const { return windowInputBlocker.Get(); }

  // ---- Notifications
  Action<const WindowLayer*> StackChangeNotification;  // also called when a window of the layer is shown or hidden
  Action<WindowInfoPtr> WindowOpenNotification;        // called after each intro, also when a covered window returns
  Action<WindowInfoPtr> WindowCloseNotification;       // called after each outro, also when a window is only covered
  Action<WindowInfoPtr> WindowTransitionInBeginNotification, WindowTransitionInEndNotification;
  Action<WindowInfoPtr> WindowTransitionOutBeginNotification, WindowTransitionOutEndNotification;
  Action<> AppWantsCloseNotification;  // called when the back button is pressed and no window handles it

  void NotifyStackChange(const WindowLayer* layer);
  void NotifyWindowOpen(const WindowInfoPtr& windowInfo);
  void NotifyWindowClose(const WindowInfoPtr& windowInfo);
  void NotifyWindowTransitionInBegin(const WindowInfoPtr& windowInfo);
  void NotifyWindowTransitionInEnd(const WindowInfoPtr& windowInfo);
  void NotifyWindowTransitionOutBegin(const WindowInfoPtr& windowInfo);
  void NotifyWindowTransitionOutEnd(const WindowInfoPtr& windowInfo);
  void NotifyAppWantsClose();

 protected:
  void OnCreate() override;

 private:
  struct DeferredScreen {
    std::string name;
    WindowInitInfoPtr initInfo;
  };

  // Start-up
  engine::Routine DoInitializationAsync(Action<> completionCallback);
  void CreateWindowStacks();
  void CreateUiRoot(const Action<>& creationCompleteCallback);
  void CreateWindowInputBlocker(const Action<>& completionCallback);
  void CreateWindowLayerObjects();
  void InitializeLoadingScreen(const Action<>& loadingScreenInitComplete);
  void InitializeBusyBlocker(const Action<>& loadingBusyBlockerInitComplete);
  WindowInfoPtr OpenSystemWindow(const WindowLayer* layer, const std::string& name, const Action<>& initialized);

  // Opening
  void OnUpdate() override;  // shows waiting windows; disabled while there are none
  bool InitializeAll(const WindowLayer* layer);
  bool ActivateTop(const WindowLayer* layer);
  void InitializeWindow(const WindowInfoPtr& windowInfo);
  WindowInfoPtr FindOpen(const WindowLayer* layer, const std::string& name, const WindowInitInfoPtr& initData) const;
  void OpenWindowInternal(const WindowInfoPtr& windowInfo, bool forceSyncLoad);
  void OpenExistingWindowInternal(const WindowInfoPtr& windowInfo);
  void CompleteOpenWindowInternal(const WindowInfoPtr& windowInfo, Window* newWindow);
  void LoadWindowObject(const WindowInfoPtr& windowInfo, bool forceSyncLoad, const Action<Window*>& readyCallback);
  Window* MakeWindow(const WindowInfoPtr& windowInfo, engine::SceneObject* prefab);
  void HideCovered(const WindowLayer* layer);
  void ReportIfTopIsLoading(const WindowInfo& next) const;

  // Closing
  friend class Window;  // lets a failing window close itself instead of the topmost window of its name
  void CloseEntry(const WindowInfoPtr& windowInfo, const Action<>& closed);
  bool IsInStack(const WindowInfoPtr& windowInfo) const;
  const Stack& StackOf(const WindowLayer* layer) const { return windowStacks.at(layer); }
  WindowInfoPtr GetTop(const WindowLayer* layer) const;

  // Layers
  void UpdatePanelDepths(const WindowInfo& windowInfo);
  void UpdatePanelDepthsForPersistentStacking(const WindowInfo& windowInfo);
  void AddMissingPanel(engine::SceneObject& windowContainer);

  const std::string uiPath = "UI/";
  engine::Ref<engine::SceneObject> uiRoot, uiCamera, uiPreloadContainer;
  engine::Ref<WindowInputBlocker> windowInputBlocker;
  std::map<const WindowLayer*, Stack> windowStacks;
  std::map<const WindowLayer*, engine::Ref<engine::SceneObject>> layerContainers;
  std::map<const WindowLayer*, std::vector<std::string>> layerDisabledReasons;
  const WindowLayer* blockingLayersBelow = nullptr;  // windows below this layer are hidden
  const WindowLayer* coveringLayersBelow = nullptr;  // models below this layer are hidden
  std::map<std::string, engine::Value> storedWindowData;
  std::vector<engine::Ref<Window>> preloadedWindows;
  std::vector<std::string> loadingScreenReasons;
  std::vector<DeferredScreen> deferredScreens;  // the lowest screen first
  bool disableAllWindowCloseCallbacks = false;
  bool hasChanged = false;  // whether any stack has changed since the start of the last update
};

}  // namespace Hux
