#pragma once

#include <vector>

#include "toolkit/core/Layout.h"
#include "toolkit/core/Widget.h"

namespace toolkit {

// Keeps the widgets of its children in a row, a column or a grid: in their order, each in a cell, again whenever one
// grows, comes or goes. Those that are anchored keep out of it, such as a background.
class Stack : public Layout {
 public:
  int perLine = 1;              // 1 makes a column; 0, all in one line, a row
  Vector2 gap{0};               // between cells
  Vector4 pad{0};               // around them all: left, bottom, right, top
  Vector2 cell{0};              // the size of each; 0: as wide as the widest of its column, as high as the highest of its line
  Pivot align = Pivot::Center;  // where children rest in their cells, and the cells in their widget
  bool fitsWidth = true, fitsHeight = true;  // the widget beside it is made as large as all this needs

  void Reposition();

  static void describe(auto& type) {
    Fields<&Stack::perLine, &Stack::gap, &Stack::pad, &Stack::cell, &Stack::align, &Stack::fitsWidth,
           &Stack::fitsHeight>(type);
  }

 protected:
  void OnEnable() override { AskForTurn(); }
  void LayOut() override;

 private:
  std::vector<Widget*> Items() const;
  Vector4 MakeRoom(const Vector2& size) const;
};

}  // namespace toolkit
