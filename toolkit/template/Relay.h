#pragma once

#include <string>

#include "engine/core/Value.h"
#include "toolkit/input/Touch.h"

namespace toolkit {

// Hands what the player does with its object on to methods: each to that of the nearest component, on the object or above,
// that has one of the name given here. Controls on the object itself have heard of it already. The key `on` of templates
// makes it.
class Relay : public engine::Component, public TouchChooser {
 public:
  std::string click, press, hover, dragStart, drag, dragEnd, scroll;

  bool HasUseFor(std::string_view method) const override;  // else drags go to what is around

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
