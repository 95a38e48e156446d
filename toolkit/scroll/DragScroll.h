#pragma once

#include "toolkit/scroll/ScrollView.h"

namespace toolkit {

// Hands what a finger or the wheel does with its object to a scroll view. Rows need none: what lies in a scroll view
// moves it anyway. It is for the area behind them, and for what else should scroll a list.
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
  void OnDrag(Vector2 way);
  void OnScroll(float notches);

  Ref<ScrollView> held_;  // that the finger moves, even if the list is given another meanwhile
};

}  // namespace toolkit
