#pragma once

#include <memory>

#include "client/core/runtime/Action.h"
#include "engine/scene/Component.h"

namespace toolkit {
struct Touch;
}

namespace ReactiveViewLayer {

// Reports touches on its object. A touch that is held without dragging is a long press instead of a click.
class ClickEventHandler : public engine::Component {
 public:
  Hux::Action<> onPressed, onReleased, onClick, onLongPress;
  float longPressTime = 0.4f;  // seconds

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) {
    Fields<&ClickEventHandler::longPressTime>(type);
    type.method("OnPress", &ClickEventHandler::OnPress);
    type.method("OnClick", &ClickEventHandler::OnClick);
  }

 private:
  void OnPress(bool isDown);
  void OnClick();
  void OnUpdate() override;

  bool isPressed_ = false;  // false once the touch ends or becomes a long press
  bool wasLongPress_ = false;
  float timer_ = 0;
  std::shared_ptr<toolkit::Touch> touch_;
};

class PressEventHandler : public engine::Component {
 public:
  Hux::Action<> onPressed, onReleased;

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) { type.method("OnPress", &PressEventHandler::OnPress); }

 private:
  void OnPress(bool isDown);
};

}  // namespace ReactiveViewLayer
