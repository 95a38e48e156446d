#pragma once

#include "engine/scene/Component.h"
#include "toolkit/core/Panel.h"

// Keeps its object in front of the window that it is in, also when it moves to another one: its depth counts from that
// of the window's panel.
class NoxSetPanelDepth : public engine::Component {
 public:
  void SetPanelDepthToParentWindow();  // at once, else in the frame after a move

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  int originalPanelDepth = 0;  // which its template gives it
  engine::Ref<toolkit::Panel> panel;
  engine::Ref<toolkit::Widget> widget;
  engine::Ref<engine::SceneObject> prevParent;
};
