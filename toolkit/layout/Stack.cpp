/*
 * Arranges child widgets in rows whose columns and lines can adapt to their contents. LayOut
 * subscribes to size changes, so that a resized widget asks for a new layout, and then calls
 * Reposition. That measures the items, lets ResizeWidget fit the object's own widget, and places
 * the items in the rectangle it returns.
 */
#include "toolkit/layout/Stack.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace toolkit {

REGISTER_CLASS(Stack, Layout);

std::vector<Widget*> Stack::Items() const {
  std::vector<Widget*> items;
  for (const auto& child : Owner().Children()) {
    auto* widget = child->IsActive() ? child->Get<Widget>() : nullptr;
    if (widget && widget->IsEnabled() && !widget->IsAnchored()) items.push_back(widget);
  }
  return items;
}

// Includes the scale: a widget 100 wide at scale 0.5 takes up 50.
static Vector2 SizeOf(const Widget& widget) {
  return Vector2(widget.Width(), widget.Height()) * Vector2(widget.Owner().LocalScale());
}

// Returns the total length of adjacent cells, with the gaps between them.
static float Total(const std::vector<float>& lengths, float gap) {
  // Without this case, size() - 1 would wrap around to a huge number. Three cells of 100 with a
  // gap of 10 give 320.
  return lengths.empty()
             ? 0
             : std::accumulate(lengths.begin(), lengths.end(), gap * static_cast<float>(lengths.size() - 1));
}

void Stack::Reposition() {
  const std::vector<Widget*> items = Items();
  const std::size_t columns = perLine > 0 ? std::min<std::size_t>(perLine, items.size()) : items.size();
  // Rounds up, so 7 items in 3 columns need 3 lines. Without items there are 0 columns, which must
  // not be divided by.
  const std::size_t lines = items.empty() ? 0 : (items.size() + columns - 1) / columns;
  // A fixed cell size stays as it is; a size of 0 grows to the largest item below.
  std::vector<float> widths(columns, cell.x), heights(lines, cell.y);
  for (std::size_t i = 0; i < items.size(); ++i) {
    const Vector2 size = SizeOf(*items[i]);
    if (cell.x <= 0) widths[i % columns] = std::max(widths[i % columns], size.x);
    if (cell.y <= 0) heights[i / columns] = std::max(heights[i / columns], size.y);
  }

  const Vector2 totalSize(Total(widths, gap.x), Total(heights, gap.y));
  const Vector2 pivot = PivotOffset(align);
  // Must come before the placement, since resizing the widget moves the sides that the cells are
  // aligned to.
  const Vector4 area = ResizeWidget(totalSize);
  // An area from 0 to 300 with cells of 200 in total starts at 0, 50 or 100 for a left, centred or
  // right alignment.
  const Vector2 start = glm::mix(Vector2(area), Vector2(area.z, area.w) - totalSize, pivot);
  Vector2 corner(start.x, start.y + totalSize.y);  // upper left corner of the next cell
  for (std::size_t i = 0; i < items.size(); ++i) {
    const Vector2 size = SizeOf(*items[i]);
    const Vector2 cellSize(widths[i % columns], heights[i / columns]);
    // Whole units keep edges sharp.
    const Vector2 low = glm::round(corner - Vector2(0, cellSize.y) + (cellSize - size) * pivot);
    SceneObject& object = items[i]->Owner();
    // The position of an object is that of its widget's pivot, so this adds the pivot's distance
    // from the lower left corner.
    object.SetLocalPosition({low + size * items[i]->PivotOffset(), object.LocalPosition().z});
    corner.x += cellSize.x + gap.x;
    if ((i + 1) % columns == 0) corner = {start.x, corner.y - cellSize.y - gap.y};
  }
}

// Resizes the widget to fit cells of this total size, as far as `fitsWidth` and `fitsHeight` say. Returns the rectangle
// for the cells.
Vector4 Stack::ResizeWidget(const Vector2& size) const {
  const Vector2 paddedSize = size + Vector2(pad) + Vector2(pad.z, pad.w);
  auto* widget = Owner().Get<Widget>();
  if (widget) {
    // Rounds up, as a widget has whole dimensions and the cells must still fit.
    widget->SetDimensions(fitsWidth ? static_cast<int>(std::ceil(paddedSize.x)) : widget->Width(),
                          fitsHeight ? static_cast<int>(std::ceil(paddedSize.y)) : widget->Height());
  }
  const Vector4 sides = widget ? widget->Sides() : Vector4(-paddedSize / 2.0f, paddedSize / 2.0f);
  return sides + Vector4(pad.x, pad.y, -pad.z, -pad.w);
}

void Stack::LayOut() {
  const Action<> requestLayout(this, &Stack::RequestLayout);
  const auto subscribe = [&](Widget& widget) {
    // Removing first keeps it at one subscription, however often the layout runs.
    widget.onDimensionsChanged -= requestLayout;
    widget.onDimensionsChanged += requestLayout;
  };
  if (auto* widget = Owner().Get<Widget>()) subscribe(*widget);
  for (Widget* item : Items()) subscribe(*item);
  Reposition();
}

}  // namespace toolkit
