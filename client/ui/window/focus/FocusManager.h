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

// Hands the input of a controller to the window that has the focus, and moves the focus to other windows where that one
// ends. A controller is in use from its first input until the player touches the screen.
//
// It also hands the back key to the windows.
class FocusManager : public engine::Component {
 public:
  enum class UIInput : std::uint8_t { Up, Down, Left, Right, Action, Back };
  using Layers = std::vector<const WindowLayer*>;

  static FocusManager* Instance();  // null while there is none
  static inline FocusManagerConfig Config;

  void SetWindowManager(WindowManager* manager);  // whose windows it follows

  void HandleInput(UIInput input);                               // whatever reads the controller calls this
  bool ControllerEnabled() const { return controllerEnabled_; }  // whether one is in use
  void SetControllerEnabled(bool enabled);
  Hux::Action<> OnControllerEnabledChange;  // after each change

  const WindowInfoPtr& GetActiveWindowInfo() const { return activeWindowInfo_; }  // that has the focus; null: none
  void SetActiveWindowInfo(const WindowInfoPtr& info);
  void SetActiveControl(ControllerInputHandler* handler);  // of that window
  void NotifyWindowChange() { ReassignControlGraph(); }  // windows call it when they come, go or change their controls

  // The layers between which the focus can go round, the lowest first: an ordinary one and the persistent ones right
  // above.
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
  const WindowLayer* preferredLayer_ = nullptr;  // on which the player last used the controller
};

}  // namespace Hux
