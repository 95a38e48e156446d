#pragma once

#include <string>
#include <string_view>

#include "engine/core/Value.h"
#include "toolkit/input/Touch.h"

namespace toolkit {

// Forwards touches of its object to methods with the names given here: each calls the nearest component, on the object
// or above, that has such a method. Controls on the object itself get the touch anyway, and are not called twice. The
// key `on` of templates adds this component.
class Relay : public engine::Component, public TouchFilter {
 public:
  std::string click, press, hover, dragStart, drag, dragEnd, scroll;

  // If no method is set for drags or the wheel, an object above gets them.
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
