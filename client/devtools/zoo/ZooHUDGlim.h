#pragma once

#include <string>

#include "client/ui/window/Window.h"
#include "toolkit/core/Panel.h"

class ZooCameraToggle;

// The buttons of the viewer, which switch the camera and the visibility of plinths.
class ZooHUDGlim : public Hux::Window {
 public:
  static ZooHUDGlim* Instance();  // null if the window is closed
  bool doShow = false;            // whether plinths are visible

  void SetupWindow() override;
  void UpdateCameraLabel();
  void ApplyVisibilityState() const;
  void HideHudAndInventory();
  void ShowHudAndInventory();
  void DebugHideHudPanels();
  void RefreshUI() {}
  void HideHudForDemo() {}

  static void describe(auto& type) {
    using HUD = ZooHUDGlim;
    Fields<&HUD::doShow>(type);
    type.method("HideHudAndInventory", &HUD::HideHudAndInventory);
    type.method("ShowHudAndInventory", &HUD::ShowHudAndInventory);
    type.method("DebugHideHudPanels", &HUD::DebugHideHudPanels);
  }

 private:
  void OnClickTogglePlinth(engine::SceneObject*);
  void OnClickCycleCamera(engine::SceneObject*) { UpdateCameraLabel(); }  // ZooCameraToggle switches the camera

  engine::Ref<toolkit::Panel> m_hudPanel;
  engine::Ref<ZooCameraToggle> camToggleScript;
  engine::Ref<engine::SceneObject> cameraLabel;
};
