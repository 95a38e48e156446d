/*
 * Maps a few children onto a long range of item indices. A late update finds the index in the
 * middle of the view, gives each child the nearest index that it can show, and touches only
 * children whose index differs from the one in `shown_`. Refresh empties `shown_`, so that the
 * same pass treats the children as changed. Extend measures the whole range instead of the
 * existing rows.
 */
#include "toolkit/scroll/WrapContent.h"

#include <cmath>

#include "engine/core/NotifyAll.h"
#include "engine/core/SetIfChanged.h"

namespace toolkit {

REGISTER_CLASS(WrapContent, Component);

void WrapContent::OnEnable() { scrollView_ = Owner().GetInParents<ScrollView>(); }

void WrapContent::Refresh() {
  shown_.clear();
  OnLateUpdate();
}

void WrapContent::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(minIndex, maxIndex, onInitializeItem, shown_);
}

int WrapContent::Axis() const { return scrollView_->movement == ScrollView::Movement::Horizontal ? 0 : 1; }

float WrapContent::PositionOf(float index) const {
  // Vertical lists run towards negative y: with an item size of 50, item 3 is at -150.
  return index * static_cast<float>(Axis() == 0 ? itemSize : -itemSize);
}

float WrapContent::RowCenter() const {
  const auto* row = Owner().ChildCount() > 0 ? Owner().Child(0)->Get<Widget>() : nullptr;
  if (!row) return 0;
  const Vector4 sides = row->Sides();
  return (sides[Axis()] + sides[Axis() + 2]) / 2;
}

int WrapContent::CenterIndex() const {
  const Panel& panel = *scrollView_->GetPanel();
  const Vector3 center = Owner().ToLocal(panel.Owner().ToWorld({Vector2(panel.FinalClipRegion()), 0}));
  // PositionOf(1) is negative in a vertical list, which makes indices grow downwards: -120 / -50
  // is 2.4, so item 2 is in the middle.
  return static_cast<int>(std::lround((center[Axis()] - RowCenter()) / PositionOf(1)));
}

// Returns the index of the item for a child, or kNone. With `count` children, a child can show every `count`th item;
// this chooses the one nearest to `centerIndex`.
int WrapContent::IndexFor(int child, int count, int centerIndex) const {
  // With 7 children and item 10 in the middle, child 1 is 9 / 7 = 1.29 turns away, rounded to 1,
  // and shows item 8.
  const float turns = static_cast<float>(centerIndex - child) / static_cast<float>(count);
  int index = child + count * static_cast<int>(std::lround(turns));
  while (index > maxIndex) index -= count;
  while (index < minIndex) index += count;
  // Still too high means that the range has no item for this child: of 7 children with items 0 to
  // 2, child 5 steps down to -2 and back up to 5.
  return index <= maxIndex ? index : kNone;
}

void WrapContent::Show(SceneObject& child, int childIndex, int index) {
  child.SetActive(index != kNone);
  if (index == kNone) return;
  Vector3 position = child.LocalPosition();
  position[Axis()] = PositionOf(static_cast<float>(index));
  child.SetLocalPosition(position);
  engine::NotifyAll([this] { return "WrapContent.onInitializeItem of " + ObjectName(); }, onInitializeItem, &child,
                    childIndex, index);
}

void WrapContent::OnLateUpdate() {
  if (!scrollView_ || !scrollView_->GetPanel() || itemSize <= 0) return;
  const std::size_t count = Owner().ChildCount();
  if (shown_.size() != count) {
    // kUnknown differs from kNone too, so Show also runs for children without an item and
    // deactivates them.
    shown_.assign(count, kUnknown);
    scrollView_->InvalidateBounds();
  }
  const int centerIndex = CenterIndex();
  for (std::size_t i = 0; i < count; ++i) {
    if (Owner().ChildCount() != count || shown_.size() != count) return;  // showing an item has changed the list
    const int childIndex = static_cast<int>(i);
    const int index = IndexFor(childIndex, static_cast<int>(count), centerIndex);
    if (engine::SetIfChanged(shown_[i], index)) Show(*Owner().Child(i), childIndex, index);
  }
}

void WrapContent::Extend(Vector4& sides) const {
  if (!scrollView_) return;
  const int axis = Axis();
  const auto positionOf = [&](float index) {
    Vector3 position(0);
    position[axis] = PositionOf(index) + RowCenter();
    return scrollView_->Owner().ToLocal(Owner().ToWorld(position))[axis];
  };
  const float first = positionOf(static_cast<float>(minIndex) - 0.5f);
  // An empty range ends at minIndex - 1, so both ends coincide and the extent is 0.
  const float last = positionOf(static_cast<float>(std::max(maxIndex, minIndex - 1)) + 0.5f);
  sides[axis] = std::min(first, last);
  sides[axis + 2] = std::max(first, last);
}

}  // namespace toolkit
