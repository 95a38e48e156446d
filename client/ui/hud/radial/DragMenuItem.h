#pragma once

#include "client/core/runtime/Action.h"
#include "engine/scene/Component.h"

// Lets the player drag its object over the screen. When released, the object returns to where it was.
class DragMenuItem : public engine::Component {
 public:
  Hux::Action<DragMenuItem*> OnDragged, OnDraggedStart, OnDraggedEnd;

  static void describe(auto& type) {
    type.method("OnDragStart", &DragMenuItem::OnDragStart);
    type.method("OnDrag", &DragMenuItem::OnDrag);
    type.method("OnDragEnd", &DragMenuItem::OnDragEnd);
  }

 private:
  void OnDragStart();
  void OnDrag(engine::Vector2 delta);
  void OnDragEnd();

  engine::Vector3 m_startPosition{0};
};
