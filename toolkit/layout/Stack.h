#pragma once

#include <vector>

#include "toolkit/core/Layout.h"
#include "toolkit/core/Widget.h"

namespace toolkit {

// Arranges the widgets of its children in a row, a column or a grid, in the children's order. Does so again whenever a
// child is resized, added or removed. Leaves out anchored widgets, such as a background.
class Stack : public Layout {
 public:
  int perLine = 1;              // cells in a row; 1: a single column; 0: a single row
  Vector2 gap{0};               // between cells
  Vector4 pad{0};               // around all cells: left, bottom, right, top
  Vector2 cell{0};              // size of each cell; 0: fits the widest widget of its column, or the highest of its row
  Pivot align = Pivot::Center;  // of children in their cells, and of all cells in the widget
  bool fitsWidth = true, fitsHeight = true;  // resizes the object's widget to fit the cells

  void Reposition();

  static void describe(auto& type) {
    Fields<&Stack::perLine, &Stack::gap, &Stack::pad, &Stack::cell, &Stack::align, &Stack::fitsWidth,
           &Stack::fitsHeight>(type);
  }

 protected:
  void OnEnable() override { RequestLayout(); }
  void LayOut() override;

 private:
  std::vector<Widget*> Items() const;
  Vector4 ResizeWidget(const Vector2& size) const;
};

}  // namespace toolkit
