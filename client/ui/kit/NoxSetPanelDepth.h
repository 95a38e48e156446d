#pragma once

#include "engine/scene/Component.h"
#include "toolkit/core/Panel.h"

// Keeps its object in front of the window that contains it, also after a move to another window: its depth is relative
// to that of the window's panel.
class NoxSetPanelDepth : public engine::Component {
 public:
  void SetPanelDepthToParentWindow();  // otherwise done in the frame after a move

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  int originalPanelDepth = 0;  // as set in the template
  engine::Ref<toolkit::Panel> panel;
  engine::Ref<toolkit::Widget> widget;
  engine::Ref<engine::SceneObject> prevParent;
};
