#pragma once

#include <functional>
#include <vector>

#include "toolkit/core/Widget.h"

namespace toolkit {

// A grid of cells of the same size. It is filled row by row from the top, or column by column from the left.
struct Cells {
  enum class Arrangement { Horizontal, Vertical, CellSnap };

  Arrangement arrangement = Arrangement::Horizontal;
  Vector2 size{100};
  int maxPerLine = 0;            // 0: all in one line
  Pivot pivot = Pivot::TopLeft;  // which point of the grid is at 0, 0

  // Returns the position of one of `count` cells. A last line that is not full starts where the others do.
  Vector2 PositionOf(int index, int count) const;
  Vector2 Nearest(const Vector2& position) const;  // position of the nearest cell
};

// Places its children in cells when it starts, and whenever Reposition is called. Their size stays as it is. Use a
// Stack for rows and columns that adapt to the size of their widgets, and are updated automatically.
class Grid : public Component {
 public:
  using Arrangement = Cells::Arrangement;

  Arrangement arrangement = Arrangement::Horizontal;  // CellSnap: each child goes to the nearest cell
  float cellWidth = 100, cellHeight = 100;
  int maxPerLine = 0;
  Pivot pivot = Pivot::TopLeft;
  bool hideInactive = true;  // inactive children take no cell
  enum class Sorting { None, Alphabetic };
  Sorting sorting = Sorting::None;
  // Whether the first child comes before the second. If set, this replaces `sorting`.
  std::function<bool(const SceneObject&, const SceneObject&)> onCustomSort;
  Action<> onReposition;

  void Reposition();
  std::vector<SceneObject*> GetChildList() const;  // in the order of their cells

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) {
    Fields<&Grid::arrangement, &Grid::cellWidth, &Grid::cellHeight, &Grid::maxPerLine, &Grid::pivot,
           &Grid::hideInactive, &Grid::sorting>(type);
  }

 protected:
  void OnStart() override { Reposition(); }
};

}  // namespace toolkit
