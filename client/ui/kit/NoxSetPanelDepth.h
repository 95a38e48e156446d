#pragma once

#include "engine/scene/Component.h"
#include "toolkit/core/Panel.h"

// Keeps its object at a fixed depth relative to the window that contains it, also after a move to another window.
class NoxSetPanelDepth : public engine::Component {
 public:
  void SetPanelDepthToParentWindow();  // called automatically in the frame after a move

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  int originalPanelDepth = 0;  // as set in the template
  engine::Ref<toolkit::Panel> panel;
  engine::Ref<toolkit::Widget> widget;
  engine::Ref<engine::SceneObject> prevParent;
};
