/*
 * Passes input to a scroll view: a press picks the view that gets the whole drag, while the wheel
 * uses `scrollView` directly.
 */
#include "toolkit/scroll/DragScroll.h"

namespace toolkit {

REGISTER_CLASS(DragScroll, Component);

void DragScroll::OnHold(bool isDown) {
  if (isDown) held_ = scrollView;
  if (held_) held_->Hold(isDown);
}

void DragScroll::OnDragStart() {
  if (held_) held_->StartDrag();
}

void DragScroll::OnDrag(Vector2 delta) {
  if (held_) held_->Drag(delta);
}

void DragScroll::OnScroll(float notches) {
  if (scrollView) scrollView->Wheel(notches);
}

}  // namespace toolkit
