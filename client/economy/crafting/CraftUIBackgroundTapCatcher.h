#pragma once

#include "client/core/runtime/Action.h"
#include "engine/scene/Component.h"

// Reports taps and drags on the background behind a crafting window.
class CraftUIBackgroundTapCatcher : public engine::Component {
 public:
  Hux::Action<> onClickBackground;
  Hux::Action<engine::Vector2> onDragBackground;  // how far the finger has moved since the last call, in UI units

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
