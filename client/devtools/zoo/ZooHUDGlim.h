#pragma once

#include <string>
#include <vector>

#include "client/ui/window/Window.h"
#include "toolkit/core/Panel.h"

class ZooCameraToggle;

// The buttons of the viewer: the next camera, and whether plinths are seen.
class ZooHUDGlim : public Hux::Window {
 public:
  static ZooHUDGlim* Instance();  // that is open; or null
  bool doShow = false;            // whether plinths are seen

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
  void OnClickCycleCamera(engine::SceneObject*) { UpdateCameraLabel(); }  // the toggle beside it does the rest

  engine::Ref<toolkit::Panel> m_hudPanel;
  engine::Ref<ZooCameraToggle> camToggleScript;
  engine::Ref<engine::SceneObject> cameraLabel;
};
