#pragma once

#include <string>

#include "toolkit/core/Widget.h"

namespace toolkit {

// Hands what the player does with its object on to methods: each to that of the nearest component, on the object or above,
// that has one of the name given here. The key `on` of templates makes it.
class Relay : public Component {
 public:
  std::string click, press, hover, dragStart, drag, dragEnd, scroll;

  static void describe(auto& type) {
    type.field("click", &Relay::click);
    type.field("press", &Relay::press);
    type.field("hover", &Relay::hover);
    type.field("dragStart", &Relay::dragStart);
    type.field("drag", &Relay::drag);
    type.field("dragEnd", &Relay::dragEnd);
    type.field("scroll", &Relay::scroll);
  }

 protected:
  void OnCreate() override;

 private:
  void Call(const std::string& method, const engine::Value& argument) const;
};

}  // namespace toolkit
