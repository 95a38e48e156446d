#pragma once

#include "client/core/runtime/Action.h"
#include "engine/scene/Component.h"

// Tells what the player does with what lies behind the window of a building that crafts.
class CraftUIBackgroundTapCatcher : public engine::Component {
 public:
  Hux::Action<> onClickBackground;
  Hux::Action<engine::Vector2> onDragBackground;  // by so many units

  static void describe(auto& type) {
    type.method("OnClick", &CraftUIBackgroundTapCatcher::OnClick);
    type.method("OnDrag", &CraftUIBackgroundTapCatcher::OnDrag);
  }

 private:
  void OnClick() {
    if (onClickBackground) onClickBackground();
  }
  void OnDrag(engine::Vector2 delta) {
    if (onDragBackground) onDragBackground(delta);
  }
};
