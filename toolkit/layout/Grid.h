#pragma once

#include <functional>
#include <vector>

#include "toolkit/core/Widget.h"

namespace toolkit {

// Cells of one size: rows from left to right, the next one below; or columns from top to bottom, the next one to the
// right.
struct Cells {
  enum class Arrangement { Horizontal, Vertical, CellSnap };

  Arrangement arrangement = Arrangement::Horizontal;
  Vector2 size{100};
  int maxPerLine = 0;            // 0: all in one line
  Pivot pivot = Pivot::TopLeft;  // which of its places lies at 0, 0

  // Of one of `count`. A last line with less in it starts where the others do.
  Vector2 PlaceOf(int index, int count) const;
  Vector2 Nearest(const Vector2& place) const;  // cell
};

// Places its children in cells when it starts, and whenever Reposition is called. It leaves their size alone. Where
// rows and columns should follow the size of their widgets, and do so by themselves, use a Stack.
class Grid : public Component {
 public:
  using Arrangement = Cells::Arrangement;

  Arrangement arrangement = Arrangement::Horizontal;  // CellSnap: each child goes to the cell that it is nearest to
  float cellWidth = 100, cellHeight = 100;
  int maxPerLine = 0;
  Pivot pivot = Pivot::TopLeft;
  bool hideInactive = true;  // children that are off take no cell
  enum class Sorting { None, Alphabetic };
  Sorting sorting = Sorting::None;
  // Whether the first comes before the second; in place of `sorting`.
  std::function<bool(const SceneObject&, const SceneObject&)> onCustomSort;
  Action<> onReposition;

  void Reposition();
  std::vector<SceneObject*> GetChildList() const;  // in the order of their cells

  void Remember(engine::MadeState& made) override;

  static void describe(auto& type) {
    Fields<&Grid::arrangement, &Grid::cellWidth, &Grid::cellHeight, &Grid::maxPerLine, &Grid::pivot,
           &Grid::hideInactive, &Grid::sorting>(type);
  }

 protected:
  void OnStart() override { Reposition(); }
};

}  // namespace toolkit
