#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "client/core/runtime/Action.h"
#include "engine/scene/Component.h"

namespace Hux {

class ControllerInputHandler;
class WindowInfo;
class WindowManager;
struct WindowLayer;
using WindowInfoPtr = std::shared_ptr<WindowInfo>;

struct FocusManagerConfig {
  bool ActivateControlsWhenControllerDisabled = false;  // a window has the focus even while nobody uses a controller
};

// Passes the input of a controller to the focused window. At the edge of that window, the focus moves on to the next
// one. A controller is in use from its first input until the player touches the screen.
//
// Also passes the back key to the windows.
class FocusManager : public engine::Component {
 public:
  enum class UIInput : std::uint8_t { Up, Down, Left, Right, Action, Back };
  using Layers = std::vector<const WindowLayer*>;

  static FocusManager* Instance();  // null if there is none
  static inline FocusManagerConfig Config;

  void SetWindowManager(WindowManager* manager);  // sets the manager whose windows can get the focus

  void HandleInput(UIInput input);                               // called by the code that reads the controller
  bool ControllerEnabled() const { return controllerEnabled_; }  // whether a controller is in use
  void SetControllerEnabled(bool enabled);
  Hux::Action<> OnControllerEnabledChange;  // called after each change

  const WindowInfoPtr& GetActiveWindowInfo() const { return activeWindowInfo_; }  // the focused window, or null
  void SetActiveWindowInfo(const WindowInfoPtr& info);
  void SetActiveControl(ControllerInputHandler* handler);  // moves the focus to a control of the focused window
  void NotifyWindowChange() { ReassignControlGraph(); }    // called by windows when they open, close or change controls

  // Returns the layers that the focus cycles through, lowest first: an ordinary layer and the persistent ones directly
  // above it.
  static Layers GetFocusCompatibleLayers(const WindowLayer* layer);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void ReadKeys();
  void OnStackChanged(const WindowLayer*) { ReassignControlGraph(); }
  void ReassignControlGraph();
  WindowInfoPtr ChooseWindow() const;
  bool SendInputToWindow(const WindowInfoPtr& info, UIInput input);
  bool FindCompatibleGraphItemInDirection(const WindowInfo& source, UIInput input);
  void CycleActiveControlGraph();
  WindowInfoPtr GetWindowInfoOnLayer(const WindowLayer* layer) const;

  bool controllerEnabled_ = false;
  engine::Ref<WindowManager> windowManager_;
  WindowInfoPtr activeWindowInfo_;
  const WindowLayer* preferredLayer_ = nullptr;  // the layer on which the player last used the controller
};

}  // namespace Hux
