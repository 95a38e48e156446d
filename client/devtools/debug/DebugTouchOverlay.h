#pragma once

#include <vector>

#include "client/devtools/zoo/ZoomVisualizer.h"
#include "client/ui/window/Window.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "toolkit/text/Label.h"

// Shows a marker at each touch and at the mouse, for debugging input. Each icon must have a label named "Text".
struct TouchMarks {
  using Icon = engine::Ref<toolkit::Widget>;

  std::vector<Icon> DebugTouchIcons;
  std::vector<engine::Ref<toolkit::Label>> DebugTouchIds;
  Icon MousePositionIcon;

  void FindLabels();
  void DebugViewTouches(bool isMouseShown) const;
};

// Shows the markers on top of the game, along with the zoom of the camera over the town or the map.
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

// Shows the markers within its own widget tree, instead of on top of the game.
class InputDebugger : public engine::Component, public TouchMarks {
 public:
  void DebugViewTouches() const;

  static void describe(auto& type) { Fields<&InputDebugger::DebugTouchIcons, &InputDebugger::MousePositionIcon>(type); }

 protected:
  void OnCreate() override { FindLabels(); }
  void OnUpdate() override { DebugViewTouches(); }
};
