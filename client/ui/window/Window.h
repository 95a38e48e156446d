#pragma once

#include <string>
#include <vector>

#include "client/ui/view/Listening.h"
#include "client/ui/widgets/UIDependency.h"
#include "client/ui/window/WindowInfo.h"
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"

namespace Hux {

class WindowInputBlocker;
class WindowManager;

// The render layers of windows; -1 where the engine has none of that name, which is then never applied.
struct WindowClassConfig {
  int GUILayer = engine::layers::Find("GUI");
  int GUI3DLayer = engine::layers::Find("GUI3D");
  int GUIRearLayer = engine::layers::Find("GUI_Rear");
  int GUIDisabledLayer = engine::layers::Find("GUIDisabled");  // that no camera sees
  int PlayerLayer = engine::layers::Find("Player");
  // Whether parts of a window whose name starts with this word go to the rear layer.
  bool EnableRearLayer = false;
  std::string RearCameraLayerPrefix = "Rear";
};

// The base of every screen. It sits on the root of a template in the folder of its layer, such as
// content/templates/UI/Popups/, and WindowManager::Open shows it under the template's name.
//
//   struct HarvesterPopup : Window {
//     Ref<Label> capacity;
//     void SetupWindow() override {           // its objects exist, and nothing is seen yet
//       Window::SetupWindow();
//       capacity->SetText("...");
//     }
//     void OnCollect() { CloseWindow(); }
//     static void describe(auto& type) { ... }
//   };
//   REGISTER_CLASS(HarvesterPopup, Window);
//
// A window that only shows things, and closes, needs no class: { "Window": {} } and "on": { "click": "CloseWindow" }.
class Window : public engine::Component, public Listening {
 public:
  enum class State { Uninitialized, WaitingForDependencies, ReadyToShow, Animating, Open, Closed, Destroying };
  static inline WindowClassConfig Config;

  State GetState() const { return _state; }
  void SetState(State state);
  // Whether touches stop below it; only on layers that do so.
  bool IsBlocking() const { return _isBlocking; }
  void SetBlocking(bool isBlocking);
  const WindowInfoPtr& Info() const { return windowInfo; }
  // What the opener passed, if it is a T.
  template <class T = WindowInitInfo>
  std::shared_ptr<T> InitInfo() const {
    return windowInfo ? std::dynamic_pointer_cast<T>(windowInfo->initData) : nullptr;
  }
  // The data that came with it. Throws when that is no T: a window that asks for it as it is set up does not open then.
  template <class T>
  T InitData() const {
    const auto given = InitInfo();
    return given ? given->data.template As<T>() : engine::Value().As<T>();
  }

  // ---- What players and screens do. The topmost window of its name on its layer closes. Its opener finds the data as
  // `closingData` of the entry that the callback gets, and the window below it on the layer as that of its own.
  virtual void CloseWindow();
  void CloseWindow(const WindowInitInfoPtr& closingData);
  virtual bool CanGoBack() { return _state == State::Open; }  // whether the back button closes it now
  virtual void OnBackClicked() { CloseWindow(); }
  // Whether it keeps the player from the windows below. Their models, which are drawn in front of all widgets, then hide.
  virtual bool CoversWindowsBelow() const;

  // ---- For screens, in the order in which they come. Who overrides one that does something calls the base.
  virtual void OnPreloadComplete() {}
  virtual void OnAddedToStack();         // it has its place among the windows, but is not seen yet
  virtual void InitializeEndPointCalls();  // who waits for data calls OnEndPointCallsReady when it is there
  virtual void SetupWindow();            // all is there
  virtual void WindowReady();            // shows it
  virtual void OnIntroTransitionBegin() {}
  virtual void OnIntroTransitionComplete();
  virtual void OnOutroTransitionBegin();
  virtual void OnOutroTransitionComplete();
  virtual void WindowReEntry();          // the window that covered it has gone; shows it
  virtual void TeardownWindow();         // it ends
  virtual void HandleBroadcastEvent(const std::string& /*eventName*/, const engine::Value& /*parameter*/) {}
  virtual std::string BugsnagData() const { return {}; }  // for reports of crashes

  // ---- For the window manager, and windows that show themselves
  void Initialize(const WindowInfoPtr& windowInfo, engine::Value windowData);
  void ShowWindow(const Action<>& WindowShown = {});
  void HideWindow(const Action<>& WindowHidden = {});
  void CloseWindowExternal(const Action<>& windowClosed = {});  // out of sight first, then the callback, then destroyed
  void WindowReEntryExternal();
  void DestroyWindow(bool preventCloseCallback = false);
  void UpdateLayerVisibility();

  static void describe(auto& type) {
    type.method("CloseWindow", static_cast<void (Window::*)()>(&Window::CloseWindow));
    type.method("OnBackClicked", &Window::OnBackClicked);
  }

 protected:
  // Opens the one whose template bears the name of that class.
  static WindowInfoPtr Show(const WindowLayer* layer, const std::string& className, engine::Value data);

  using Transition = Action<WindowInfoPtr, Action<>>;
  static void DefaultIntroTransition(WindowInfoPtr windowInfo, Action<> completionCallback);
  static void DefaultOutroTransition(WindowInfoPtr windowInfo, Action<> completionCallback);

  void OnEndPointCallsReady() { WaitForUIDependencies(); }
  void WaitForUIDependencies();
  void InitializeGraphs();

  Transition introTransition, outroTransition;  // Initialize sets the usual ones
  // Kept from one opening of a window of this name to the next.
  engine::Value windowData;
  std::vector<UIDependency*> dependencies;

 private:
  friend class WindowManager;

  void OnUIDependenciesReady();
  void SetUpAndShow();
  bool ComeUp(const char* step, void (Window::*run)());
  bool Try(const char* step, void (Window::*run)());
  void FinishClosing();
  void PutOnLayers(bool isActive);
  void Block(bool isBusy);
  void Tell(WindowInfo::Event event);
  void TellFocus();
  const std::string& NameForLog() const;

  engine::Ref<WindowManager> windowManager;
  engine::Ref<WindowInputBlocker> windowInputBlocker;
  WindowInfoPtr windowInfo;
  State _state = State::Uninitialized;
  bool _isBlocking = true;
  bool isClosing = false;
  Action<> whenClosed;    // all who asked for its end
  bool wasActive = true;  // whether its objects were last put where cameras see them
  bool wereModelsActive = true;
  std::vector<engine::Ref<engine::SceneObject>> models;  // that are hidden now, and go back to a layer of their own
  int turns = 0;          // how often it was shown, hidden and destroyed
  int wasSetup = 0;       // how often the base was called
  int wasTorndown = 0;
};

}  // namespace Hux
