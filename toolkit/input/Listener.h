#pragma once

#include "engine/core/Callback.h"
#include "toolkit/core/Widget.h"

namespace toolkit {

// Lets others hear what the player does with an object. Switched off, it tells nobody. toolkit/input/Touch.h says when
// each comes.
class Listener : public Component {
 public:
  Action<SceneObject*> onClick, onDragStart, onDragEnd;
  Action<SceneObject*, bool> onPress, onHover;
  Action<SceneObject*, Vector2> onDrag;
  Action<SceneObject*, float> onScroll;

  static Listener& Get(SceneObject& object);  // the object gets one when it has none

  // Whether somebody listens to drags ("OnDrag"), or to the wheel ("OnScroll").
  bool HasUseFor(std::string_view method) const;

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
  void Tell(const Action<SceneObject*, Args...>& listeners, Args... args) {
    if (listeners && IsEnabled()) listeners(&Owner(), args...);
  }
  void OnClick() { Tell(onClick); }
  void OnPress(bool isDown) { Tell(onPress, isDown); }
  void OnHover(bool isOver) { Tell(onHover, isOver); }
  void OnDragStart() { Tell(onDragStart); }
  void OnDrag(Vector2 delta) { Tell(onDrag, delta); }
  void OnDragEnd() { Tell(onDragEnd); }
  void OnScroll(float notches) { Tell(onScroll, notches); }
};

}  // namespace toolkit
