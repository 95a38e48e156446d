#pragma once

#include "toolkit/scroll/ScrollView.h"
#include "toolkit/scroll/SpringPanel.h"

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
  void Shift(const engine::Vector3& way) const;  // by so much, whatever moves it
  engine::Vector3 Destination() const;           // where it is, or springs to
  void SetDraggable(bool draggable) const;

 private:
  toolkit::SpringPanel* Spring() const;  // that moves it now, or null

  engine::Ref<SceneObject> hold_;
};
