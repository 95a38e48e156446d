#pragma once

#include "toolkit/scroll/ScrollView.h"
#include "toolkit/scroll/SpringPanel.h"

// The scrolling region of a view. It consists of an object that clips and moves the content, and one behind it that
// receives drags between the rows.
class ScrollFrame {
 public:
  using SceneObject = engine::SceneObject;

  engine::Ref<toolkit::Panel> panel;
  engine::Ref<toolkit::ScrollView> scrollView;

  // Sets up both objects. Content that fits into the region cannot be dragged.
  void SetUp(SceneObject& content, SceneObject& dragArea, toolkit::ScrollView::Movement movement, toolkit::Pivot pivot);
  void SetSize(engine::Vector2 size, engine::Vector2 dragAreaSize, engine::Vector2 softness) const;
  void NotifyContentReady() const;   // call this once the content is complete
  void RedirectDragScrolls() const;  // lets drags on rows scroll this content, unless a row has its own scroll view

  // ---- Position of the content, from its start
  void MoveTo(const engine::Vector3& position) const;
  void SpringTo(const engine::Vector3& position, float strength) const;
  void Shift(const engine::Vector3& offset) const;  // keeps a running animation
  engine::Vector3 Destination() const;              // target of a running animation; otherwise the current position
  void SetDraggable(bool draggable) const;

 private:
  toolkit::SpringPanel* Spring() const;  // the running animation, or null

  engine::Ref<SceneObject> dragArea_;
};
