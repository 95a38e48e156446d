#pragma once

#include <vector>

#include "client/devtools/zoo/ZoomVisualizer.h"
#include "client/ui/window/Window.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "toolkit/text/Label.h"

// Marks each touch, and the mouse: for who looks into input. The icons hold a label "Text" each.
struct TouchMarks {
  using Icon = engine::Ref<toolkit::Widget>;

  std::vector<Icon> DebugTouchIcons;
  std::vector<engine::Ref<toolkit::Label>> DebugTouchIds;
  Icon MousePositionIcon;

  void FindLabels();
  void DebugViewTouches(bool isMouseShown) const;
};

// Shows them over the game, with what the camera over town or map makes of a pinch.
class DebugTouchOverlay : public Hux::Window, public TouchMarks {
 public:
  void SetupWindow() override;

  void OnClickFindCameraDirectorButton(engine::SceneObject*) { FindCameraDirector(); }
  void OnClickToggleText(engine::SceneObject*);
  void FindCameraDirector();
  void RefreshToggleTextButtonState();
  void DebugViewTouches() const;

  static void describe(auto& type) {
    using Self = DebugTouchOverlay;
    Fields<&Self::DebugTouchIcons, &Self::MousePositionIcon, &Self::FindCameraDirectorButton, &Self::ToggleText,
           &Self::ZoomVisualizer, &Self::DebugText>(type);
  }

 protected:
  void OnUpdate() override;

 private:
  engine::Ref<engine::SceneObject> FindCameraDirectorButton, ToggleText;
  engine::Ref<::ZoomVisualizer> ZoomVisualizer;
  engine::Ref<toolkit::Label> DebugText;
  engine::Ref<GroundCameraDirector> m_cameraDirector;
  bool m_showText = true;
};

// The same marks for any tree of widgets.
class InputDebugger : public engine::Component, public TouchMarks {
 public:
  void DebugViewTouches() const;

  static void describe(auto& type) {
    Fields<&InputDebugger::DebugTouchIcons, &InputDebugger::MousePositionIcon>(type);
  }

 protected:
  void OnCreate() override { FindLabels(); }
  void OnUpdate() override { DebugViewTouches(); }
};
