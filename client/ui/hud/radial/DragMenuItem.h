#pragma once

#include "client/core/runtime/Action.h"
#include "engine/scene/Component.h"

// Lets a finger carry its object over the screen. Let go, it is back at its place.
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
  void OnDrag(engine::Vector2 way);
  void OnDragEnd();

  engine::Vector3 m_startPosition{0};
};
