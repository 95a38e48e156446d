#pragma once

#include "toolkit/scroll/ScrollView.h"

namespace toolkit {

// Lets drags and the wheel on its object move a scroll view. Objects inside the scroll view do that anyway; this is for
// the area behind them, and for anything else that should scroll a list.
class DragScroll : public Component {
 public:
  Ref<ScrollView> scrollView;

  static void describe(auto& type) {
    type.field("scrollView", &DragScroll::scrollView).main();
    type.method("OnHold", &DragScroll::OnHold);
    type.method("OnDragStart", &DragScroll::OnDragStart);
    type.method("OnDrag", &DragScroll::OnDrag);
    type.method("OnScroll", &DragScroll::OnScroll);
  }

 private:
  void OnHold(bool isDown);
  void OnDragStart();
  void OnDrag(Vector2 delta);
  void OnScroll(float notches);

  Ref<ScrollView> held_;  // the view that the finger moves, even if `scrollView` changes during the drag
};

}  // namespace toolkit
