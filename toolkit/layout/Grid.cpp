/*
 * Places the children of an object in cells of equal size. Reposition takes the list from
 * GetChildList, computes a position for each child with Cells and then notifies the listeners.
 * Cells knows nothing of objects, so the order of the list alone decides who gets which cell.
 */
#include "toolkit/layout/Grid.h"

#include <algorithm>

#include "engine/core/NotifyAll.h"

namespace toolkit {

REGISTER_CLASS(Grid, Component);

// Expects 0 <= index < count. Cells are counted from the top left, then shifted by the part of the
// last cell that the pivot asks for. With 5 cells of 100 x 50, 2 per line and the pivot Top, index
// 2 is cell (0, 1), the shift is (0.5, 0), and the result is (-50, -50).
Vector2 Cells::PositionOf(int index, int count) const {
  const int perLine = maxPerLine > 0 ? std::min(count, maxPerLine) : count;
  const int lastLine = maxPerLine > 0 ? (count - 1) / maxPerLine : 0;
  const int inLine = maxPerLine > 0 ? index % maxPerLine : index, line = maxPerLine > 0 ? index / maxPerLine : 0;
  const bool isRow = arrangement == Arrangement::Horizontal;
  // Lines run downwards while y grows upwards.
  const Vector2 step = size * Vector2(1, -1);
  const Vector2 cell = isRow ? Vector2(inLine, line) : Vector2(line, inLine);
  const Vector2 lastCell = isRow ? Vector2(perLine - 1, lastLine) : Vector2(lastLine, perLine - 1);
  const Vector2 pivotOffset = PivotOffset(pivot);
  return (cell - lastCell * Vector2(pivotOffset.x, 1 - pivotOffset.y)) * step;
}

Vector2 Cells::Nearest(const Vector2& position) const {
  // The lower limit avoids a division by zero; a size of 0 then gives position 0.
  return glm::round(position / glm::max(size, Vector2(1))) * size;
}

std::vector<SceneObject*> Grid::GetChildList() const {
  std::vector<SceneObject*> children;
  for (const auto& child : Owner().Children()) {
    if (child->IsActive() || !hideInactive) children.push_back(child.get());
  }
  const auto comesFirst = [this](const SceneObject* a, const SceneObject* b) {
    return onCustomSort ? onCustomSort(*a, *b) : a->Name() < b->Name();
  };
  // A stable sort keeps children with equal names in their original order.
  if (onCustomSort || sorting == Sorting::Alphabetic) std::ranges::stable_sort(children, comesFirst);
  return children;
}

void Grid::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(onCustomSort, onReposition);
  initialState.Add([this] { Reposition(); });
}

void Grid::Reposition() {
  const std::vector<SceneObject*> children = GetChildList();
  const Cells cells{arrangement, {cellWidth, cellHeight}, maxPerLine, pivot};
  const int count = static_cast<int>(children.size());
  for (int i = 0; i < count; ++i) {
    const Vector3& at = children[i]->LocalPosition();
    const Vector2 position =
        arrangement == Arrangement::CellSnap ? cells.Nearest(Vector2(at)) : cells.PositionOf(i, count);
    // Only x and y are replaced, so a child keeps its z.
    children[i]->SetLocalPosition({position, at.z});
  }
  engine::NotifyAll([this] { return "Grid.onReposition of " + ObjectName(); }, onReposition);
}

}  // namespace toolkit
