#pragma once

#include "toolkit/scroll/ScrollView.h"

// What views scroll in: one object with the region that cuts off what lies beyond it, and another one behind it, where
// a finger finds hold between the rows.
class ScrollFrame {
 public:
  using SceneObject = engine::SceneObject;

  engine::Ref<toolkit::Panel> panel;
  engine::Ref<toolkit::ScrollView> scrollView;

  // Content that fits does not move.
  void Make(SceneObject& content, SceneObject& hold, toolkit::ScrollView::Movement movement, toolkit::Pivot pivot);
  void SetSize(engine::Vector2 size, engine::Vector2 holdSize, engine::Vector2 softness) const;
  void TellContent() const;      // that it is complete
  void TakeDragScrolls() const;  // those of rows move this content, unless they move one of their own

  // ---- Places of the content; 0: its start
  void MoveTo(const engine::Vector3& place) const;
  void SpringTo(const engine::Vector3& place, float strength) const;
  void SetDraggable(bool draggable) const;

 private:
  engine::Ref<SceneObject> hold_;
};
