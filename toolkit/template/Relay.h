#pragma once

#include <string>
#include <string_view>

#include "engine/core/Value.h"
#include "toolkit/input/Touch.h"

namespace toolkit {

// Calls a method for each kind of touch on its object; the strings below name the methods. Each call goes to the
// nearest component that has the method, on the object or above it. Controls on the object receive touches anyway, so
// they are not called twice. The key `on` of templates adds this component.
class Relay : public engine::Component, public TouchFilter {
 public:
  std::string click, press, hover, dragStart, drag, dragEnd, scroll;

  // Returns false for drags and the wheel if no method is set for them, so that an object above receives them.
  bool Handles(std::string_view method) const override;

  static void describe(auto& type) {
    Fields<&Relay::click, &Relay::press, &Relay::hover, &Relay::dragStart, &Relay::drag, &Relay::dragEnd,
           &Relay::scroll>(type);
    type.method("OnClick", &Relay::OnClick);
    type.method("OnPress", &Relay::OnPress);
    type.method("OnHover", &Relay::OnHover);
    type.method("OnDragStart", &Relay::OnDragStart);
    type.method("OnDrag", &Relay::OnDrag);
    type.method("OnDragEnd", &Relay::OnDragEnd);
    type.method("OnScroll", &Relay::OnScroll);
  }

 private:
  void OnClick() { Call("OnClick", click); }
  void OnPress(bool isDown) { Call("OnPress", press, isDown); }
  void OnHover(bool isOver) { Call("OnHover", hover, isOver); }
  void OnDragStart() { Call("OnDragStart", dragStart); }
  void OnDrag(engine::Vector2 delta) { Call("OnDrag", drag, delta); }
  void OnDragEnd() { Call("OnDragEnd", dragEnd); }
  void OnScroll(float notches) { Call("OnScroll", scroll, notches); }
  void Call(std::string_view touch, const std::string& method, const engine::Value& argument = {}) const;
};

}  // namespace toolkit
