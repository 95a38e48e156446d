#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/ui/view/Listening.h"
#include "client/ui/widgets/UIDependency.h"
#include "client/ui/window/WindowInfo.h"
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"

namespace Hux {

class WindowInputBlocker;
class WindowManager;

// Indices of the render layers for windows.
struct WindowClassConfig {
  static constexpr int InvalidLayer = -1;  // stands for a layer that does not exist; objects then keep their own layer
  int GUILayer = engine::layers::Find("GUI");
  int GUI3DLayer = engine::layers::Find("GUI3D");
  int GUIRearLayer = engine::layers::Find("GUI_Rear");
  int GUIDisabledLayer = engine::layers::Find("GUIDisabled");  // not drawn by any camera
  int PlayerLayer = engine::layers::Find("Player");
  // Whether parts of a window whose names start with `RearCameraLayerPrefix` move to the rear layer.
  bool EnableRearLayer = false;
  std::string RearCameraLayerPrefix = "Rear";

  std::string_view GUILayerName() const { return engine::layers::Name(GUILayer); }
  void SetGUILayerName(std::string_view name) { GUILayer = engine::layers::Find(name); }
  std::string_view GUI3DLayerName() const { return engine::layers::Name(GUI3DLayer); }
  void SetGUI3DLayerName(std::string_view name) { GUI3DLayer = engine::layers::Find(name); }
  std::string_view GUIRearLayerName() const { return engine::layers::Name(GUIRearLayer); }
  void SetGUIRearLayerName(std::string_view name) { GUIRearLayer = engine::layers::Find(name); }
  std::string_view GUIDisabledLayerName() const { return engine::layers::Name(GUIDisabledLayer); }
  void SetGUIDisabledLayerName(std::string_view name) { GUIDisabledLayer = engine::layers::Find(name); }
  std::string_view PlayerLayerName() const { return engine::layers::Name(PlayerLayer); }
  void SetPlayerLayerName(std::string_view name) { PlayerLayer = engine::layers::Find(name); }
};

// The base of every screen. It sits on the root of a template in the folder of its layer, such as
// content/templates/UI/Popups/. WindowManager::Open opens it by the template's name.
//
//   struct HarvesterPopup : Window {
//     Ref<Label> capacity;
//     void SetupWindow() override {           // all objects exist, but are not visible yet
//       Window::SetupWindow();
//       capacity->SetText("...");
//     }
//     void OnCollect() { CloseWindow(); }
//     static void describe(auto& type) { ... }
//   };
//   REGISTER_CLASS(HarvesterPopup, Window);
//
// Overrides must call the base method, unless it is empty. A window that only shows things and closes needs no class of
// its own. Its template contains { "Window": {} }, and "on": { "click": "CloseWindow" } for its close button.
class Window : public engine::Component, public Listening {
 public:
  enum class State { Uninitialized, WaitingForDependencies, ReadyToShow, Animating, Open, Closed, Destroying };
  static inline WindowClassConfig Config;

  State GetState() const { return _state; }
  void SetState(State state);
  // Whether it blocks touches to lower layers. Has no effect on layers without BlocksInputBelow.
  bool IsBlocking() const { return _isBlocking; }
  void SetBlocking(bool isBlocking);
  const WindowInfoPtr& Info() const { return windowInfo; }
  // Returns the opener's WindowInitInfo, or null if it is not a T.
  template <class T = WindowInitInfo>
  std::shared_ptr<T> InitInfo() const {
    return windowInfo ? std::dynamic_pointer_cast<T>(windowInfo->initData) : nullptr;
  }
  // Returns the `data` in the opener's WindowInitInfo. Throws if it is not a T; if that happens in SetupWindow, the
  // window does not open.
  template <class T>
  T InitData() const {
    const auto initInfo = InitInfo();
    return initInfo ? initInfo->data.template As<T>() : engine::Value().As<T>();
  }
  // Like InitData, but if the `data` is not exactly a T, logs an error and returns null.
  template <class T>
  const T* FindInitData() const {
    const auto initInfo = InitInfo();
    const T* data = initInfo ? initInfo->data.template GetIf<T>() : nullptr;
    if (!data) LogInvalidInitData();
    return data;
  }

  // ---- Closing
  virtual void CloseWindow();  // closes the topmost window of this name on its layer
  // Also stores `closingData` in this window's WindowInfo, which the opener's callback receives, and in the WindowInfo
  // of the window below.
  void CloseWindow(const WindowInitInfoPtr& closingData);
  virtual bool CanGoBack() { return _state == State::Open; }  // whether the back button closes it now
  virtual void OnBackClicked() { CloseWindow(); }
  // Whether it keeps the player from using the windows below. Their 3D models are then hidden, because models are drawn
  // in front of all widgets.
  virtual bool CoversWindowsBelow() const;

  // ---- Steps for screens to override, in the order of their calls
  virtual void OnPreloadComplete() {}
  virtual void OnAddedToStack();           // called when it is on the layer's stack, but not visible yet
  virtual void InitializeEndPointCalls();  // override to wait for data; then call OnEndPointCallsReady
  virtual void SetupWindow();              // called when everything has loaded
  virtual void WindowReady();              // shows the window
  virtual void OnIntroTransitionBegin() {}
  virtual void OnIntroTransitionComplete();
  virtual void OnOutroTransitionBegin();
  virtual void OnOutroTransitionComplete();
  virtual void WindowReEntry();   // shows the window again, because the window above has closed
  virtual void TeardownWindow();  // called before the window is destroyed
  virtual void HandleBroadcastEvent(const std::string& /*eventName*/, const engine::Value& /*parameter*/) {}
  virtual std::string BugsnagData() const { return {}; }  // returns details for crash reports

  // ---- For the window manager, and windows that show themselves
  void Initialize(const WindowInfoPtr& windowInfo, engine::Value windowData);
  void ShowWindow(const Action<>& WindowShown = {});
  void HideWindow(const Action<>& WindowHidden = {});
  void CloseWindowExternal(const Action<>& windowClosed = {});  // plays the outro, calls back, then destroys the window
  void WindowReEntryExternal();
  void DestroyWindow(bool preventCloseCallback = false);
  void UpdateLayerVisibility();

  static void describe(auto& type) {
    type.method("CloseWindow", static_cast<void (Window::*)()>(&Window::CloseWindow));
    type.method("OnBackClicked", &Window::OnBackClicked);
  }

 protected:
  // Opens the window whose template is named like the class. The `sourceName` is the class name followed by `opener`.
  static WindowInfoPtr Show(const WindowLayer* layer, const std::string& className, engine::Value data,
                            std::string_view opener = ".Open");

  using Transition = Action<WindowInfoPtr, Action<>>;
  static void DefaultIntroTransition(WindowInfoPtr windowInfo, Action<> completionCallback);
  static void DefaultOutroTransition(WindowInfoPtr windowInfo, Action<> completionCallback);

  void OnEndPointCallsReady() { WaitForUIDependencies(); }
  void WaitForUIDependencies();
  void InitializeGraphs();

  Transition introTransition, outroTransition;  // Initialize sets the defaults
  // Stored when the window closes, and passed to the next window of this name.
  engine::Value windowData;
  std::vector<UIDependency*> dependencies;

 private:
  friend class WindowManager;

  void OnUIDependenciesReady();
  void SetUpAndShow();
  bool RunOpeningStep(const char* step, void (Window::*run)());
  bool Try(const char* step, void (Window::*run)());
  void FinishClosing();
  void PutOnLayers(bool isActive);
  void Block(bool isBusy);
  void NotifyListeners(WindowInfo::Event event);
  void NotifyFocusManager();
  const std::string& NameForLog() const;
  void LogInvalidInitData() const;

  engine::Ref<WindowManager> windowManager;
  engine::Ref<WindowInputBlocker> windowInputBlocker;
  WindowInfoPtr windowInfo;
  State _state = State::Uninitialized;
  bool _isBlocking = true;
  bool isClosing = false;
  Action<> whenClosed;    // callbacks from all calls of CloseWindowExternal
  bool wasActive = true;  // whether its objects are on visible layers
  bool wereModelsActive = true;
  std::vector<engine::Ref<engine::SceneObject>> models;  // hidden models, to show them again
  int transitionId = 0;  // counts shows, hides and destructions, to recognize outdated callbacks
  int wasSetup = 0;      // calls of Window::SetupWindow, to report overrides that do not call it
  int wasTorndown = 0;
};

}  // namespace Hux
