#pragma once

#include <string>

#include "toolkit/core/Widget.h"

namespace toolkit {

// Hands what happens to its object on to a method: of the nearest component, on the object or above, that has one of the
// name given here. The key `on` of templates makes it.
class Relay : public Component {
 public:
  std::string click, press, dragStart, drag, dragEnd;

  void OnClick() { Call(click); }
  void OnPress(bool isDown) { Call(press, isDown); }
  void OnDragStart() { Call(dragStart); }
  void OnDrag(Vector2 way) { Call(drag, way); }
  void OnDragEnd() { Call(dragEnd); }

  static void describe(auto& type) {
    type.field("click", &Relay::click);
    type.field("press", &Relay::press);
    type.field("dragStart", &Relay::dragStart);
    type.field("drag", &Relay::drag);
    type.field("dragEnd", &Relay::dragEnd);
    type.method("OnClick", &Relay::OnClick);
    type.method("OnPress", &Relay::OnPress);
    type.method("OnDragStart", &Relay::OnDragStart);
    type.method("OnDrag", &Relay::OnDrag);
    type.method("OnDragEnd", &Relay::OnDragEnd);
  }

 private:
  void Call(const std::string& method, const engine::Value& argument = {}) const;
};

}  // namespace toolkit
