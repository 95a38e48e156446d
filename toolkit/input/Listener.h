#pragma once

#include <string_view>

#include "engine/core/NotifyAll.h"
#include "toolkit/core/Widget.h"
#include "toolkit/input/Touch.h"

namespace toolkit {

// Forwards to its listeners what the player does with an object, unless it is disabled. toolkit/input/Touch.h says when
// each event occurs.
class Listener : public Component, public TouchFilter {
 public:
  Action<SceneObject*> onClick, onDragStart, onDragEnd;
  Action<SceneObject*, bool> onPress, onHover;
  Action<SceneObject*, Vector2> onDrag;
  Action<SceneObject*, float> onScroll;

  static Listener& Get(SceneObject& object);  // adds one to the object if it has none

  bool Handles(std::string_view method) const override;  // false for drags and the wheel if nobody listens to them

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) {
    type.method("OnClick", &Listener::OnClick);
    type.method("OnPress", &Listener::OnPress);
    type.method("OnHover", &Listener::OnHover);
    type.method("OnDragStart", &Listener::OnDragStart);
    type.method("OnDrag", &Listener::OnDrag);
    type.method("OnDragEnd", &Listener::OnDragEnd);
    type.method("OnScroll", &Listener::OnScroll);
  }

 private:
  template <class... Args>
  void Notify(const Action<SceneObject*, Args...>& listeners, Args... args) {
    if (!listeners || !IsEnabled()) return;
    engine::NotifyAll([this] { return "a Listener event of " + ObjectName(); }, listeners, &Owner(), args...);
  }
  void OnClick() { Notify(onClick); }
  void OnPress(bool isDown) { Notify(onPress, isDown); }
  void OnHover(bool isOver) { Notify(onHover, isOver); }
  void OnDragStart() { Notify(onDragStart); }
  void OnDrag(Vector2 delta) { Notify(onDrag, delta); }
  void OnDragEnd() { Notify(onDragEnd); }
  void OnScroll(float notches) { Notify(onScroll, notches); }
};

}  // namespace toolkit
