/*
 * Lays out a long list from the running sums in `childOffsets`, which Render rebuilds before
 * anything else reads them. Render then creates only the children around the current scroll
 * position. Tick compares that position with the one rendered last and asks for a new render once
 * another child has left the view. After each update, the list's length, count and first id are
 * compared with the remembered ones to correct the scroll position, so these values must be
 * refreshed each time.
 */
#include "client/ui/kit/ScrollViewComponent.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "client/core/runtime/Debug.h"
#include "client/session/NoxTimeManager.h"

using ReactiveViewLayer::ElementPtr;

namespace {

// The extent of the whole list, of which only some rows exist.
struct ScrollLength : engine::Component, toolkit::LongContent {
  // The lower corner is in x and y, the upper corner in z and w.
  engine::Vector4 listSides{0};
  void Extend(engine::Vector4& sides) const override {
    // Only ever widens the given sides. Without this, the scroll bounds would end at the last row
    // that exists.
    sides = {glm::min(engine::Vector2(sides), engine::Vector2(listSides)),
             glm::max(engine::Vector2(sides.z, sides.w), engine::Vector2(listSides.z, listSides.w))};
  }
};

}  // namespace

// ---- Positions of the children

float ScrollViewComponent::Direction() const {
  using toolkit::Pivot;
  const Pivot origin = props->origin;
  // Top gives -1: the children follow each other downwards, and the content moves up as the list
  // scrolls.
  return origin == Pivot::Left || origin == Pivot::Bottom || origin == Pivot::Center ? 1 : -1;
}

float ScrollViewComponent::SizeOf(const ReactiveViewLayer::ViewElement& child) const {
  return props->getElementSize ? props->getElementSize(child) : props->elementSize;
}

void ScrollViewComponent::UpdateChildOffsets() {
  childOffsets.clear();
  float end = 0, halfOfFirst = 0;
  for (const ElementPtr& child : children) {
    const float size = SizeOf(*child);
    if (childOffsets.empty()) halfOfFirst = size / 2;
    end += size;
    // Sizes 100, 50 and 80 give the far edges 100, 150 and 230, or if centered, the centers 0, 75
    // and 140.
    childOffsets.push_back(IsCentered() ? end - size / 2 - halfOfFirst : end);
  }
}

float ScrollViewComponent::ChildPosition(std::size_t index) const {
  // Positions count from the middle of the view. With Top and a view of 500, a first child of 100
  // has its far edge at -(100 - 250) = 150, which is 100 below the view's upper edge at 250.
  return Direction() * (IsCentered() ? childOffsets[index] : childOffsets[index] - Extent() / 2);
}

float ScrollViewComponent::TotalSize() const {
  if (children.empty()) return 0;
  // The offsets run from center to center, so half of the first and half of the last child are
  // missing from them.
  return IsCentered() ? childOffsets.back() + (SizeOf(*children.front()) + SizeOf(*children.back())) / 2
                      : childOffsets.back();
}

float ScrollViewComponent::ScrollToShowLast(std::size_t index) const {
  // In a view of 500, a child that ends at 800 needs a scroll distance of 300. One that ends
  // within the first 500 needs none.
  return IsCentered() ? childOffsets[index] : std::max(childOffsets[index] - Extent(), 0.0f);
}

// ---- Children that exist: the visible ones, and one view length before and after them

int ScrollViewComponent::TopIndex() const {
  if (!frame_.scrollView) return -1;
  // The binary search needs ascending offsets, so sizes must not be negative. With rows of 100 at
  // position 250, the first edge beyond is 300 at index 2, and the result is 1.
  const auto below = std::ranges::upper_bound(childOffsets, std::abs(Position()));
  return static_cast<int>(below - childOffsets.begin()) - 1;
}

int ScrollViewComponent::GetMinIndex() const {
  // With rows of 100, a view of 500 and origin index 20, the start is 2100. The loop stops at
  // index 14, whose edge is 600 away, and the result is 13.
  const float start = contentOriginIndex > 0 ? childOffsets[contentOriginIndex] : 0;
  int index = std::max(contentOriginIndex - 1, 0);
  while (index > 0 && start - childOffsets[index] <= Extent()) --index;
  return std::max(index - 1, 0);
}

int ScrollViewComponent::GetMaxIndex() const {
  const int lastIndex = static_cast<int>(children.size()) - 1;
  int index = std::max(contentOriginIndex - 1, 0);
  // In the same example the start is 2000 and the loop stops at index 30, whose edge is 1100 away.
  // The result is 32, so 20 children exist.
  const float start = index > 0 ? childOffsets[index] : 0;
  while (index < lastIndex && childOffsets[index] - start <= 2 * Extent()) ++index;
  return std::min(index + 2, lastIndex);
}

ElementPtr ScrollViewComponent::Render() {
  UpdateChildOffsets();
  ElementPtr root = GetComponentRoot();
  root->Add(Group("DragCollider"));
  ElementPtr content = root->Add(Group("ScrollView"));
  // Both groups are added even for an empty list, because ComponentDidMount sets up their objects.
  if (children.empty()) return root;
  contentOriginIndex = TopIndex();
  for (int index = GetMinIndex(), last = GetMaxIndex(); index <= last; ++index) {
    const ElementPtr& child = children[index];
    child->Placement->SetLocalPosition(ToScrollVector(ChildPosition(index)));
    child->Flags = child->Flags | Flags::UI;
    content->Add(child);
  }
  return root;
}

void ScrollViewComponent::Tick() {
  if (!scrollViewGO || scrollViewGO->LocalPosition() == lastPos) return;
  lastPos = scrollViewGO->LocalPosition();
  // With rows of 100, scrolling from 210 to 290 renders nothing, and reaching 300 does. The spare
  // children on both sides cover the distance in between.
  if (TopIndex() != contentOriginIndex) MarkDirty();
}

// ---- Lifecycle

void ScrollViewComponent::ComponentDidMount() {
  frame_.SetUp(*scrollViewGO, *dragScrollGO, props->movement, props->origin);
  const auto* parentPanel = refGameObject->GetInParents<toolkit::Panel>();
  if (parentPanel) frame_.panel->depth = parentPanel->depth + 1;
  if (props->width == 0 || props->height == 0) {
    Hux::Debug::LogWarning("ScrollViewComponent id=" + refGameObject->Name() +
                           " has no width or height specified. will not clip!");
    frame_.panel->clipping = toolkit::Panel::Clipping::None;
  }
  if (props->elementSize <= 0 && !props->getElementSize) {
    Hux::Debug::LogWarning("ScrollViewComponent id=" + refGameObject->Name() +
                           " has no element size specified. All children will be in one place!");
  }
  // UpdateSize writes to this component, so it has to exist by then.
  scrollViewGO->Add<ScrollLength>();
  UpdateSize();
  frame_.NotifyContentReady();
  Listen(NoxTimeManager::Instance().OnLateUpdate, &ScrollViewComponent::Tick);
  // Starting values for the first update, so that the initial children do not count as growth.
  childCountBefore = children.size();
  firstIdBefore = FirstId();
  totalSizeBefore = TotalSize();
}

void ScrollViewComponent::UpdateSize() {
  const engine::Vector2 size(props->width, props->height);
  frame_.SetSize(size, size, props->softness);
  const float sizeBefore = IsCentered() && !children.empty() ? SizeOf(*children.front()) : Extent();
  // The list begins at the view's edge, or if centered, half a child before the middle. With Top,
  // a view of 500 and a total of 230, it runs from 250 to 20, which is why the two ends are sorted
  // below.
  const float start = -Direction() * sizeBefore / 2;
  const float end = start + Direction() * TotalSize();
  const engine::Vector2 low(ToScrollVector(std::min(start, end)));
  const engine::Vector2 high(ToScrollVector(std::max(start, end)));
  scrollViewGO->Get<ScrollLength>()->listSides = {low, high};
  frame_.scrollView->InvalidateBounds();
  frame_.RedirectDragScrolls();
}

void ScrollViewComponent::ComponentWillUpdate(const Properties& newProps) {
  if (newProps.contentID == props->contentID || !frame_.scrollView) return;
  frame_.MoveTo(engine::Vector3(0));
  // A count of 0 makes ComponentDidUpdate skip the adjustment for growth, as the new content has
  // nothing to do with the old position.
  childCountBefore = 0;
}

void ScrollViewComponent::ComponentDidUpdate() {
  UpdateSize();
  const float size = TotalSize();
  const float growth = size - std::exchange(totalSizeBefore, size);
  const std::size_t count = children.size();
  const std::size_t countBefore = std::exchange(childCountBefore, count);
  // Looks up the former first child in the new list. Whatever now precedes it was added at the
  // start.
  const float addedSize = SizeBefore(std::exchange(firstIdBefore, FirstId()));
  const bool movesOneWay = IsVertical() || props->movement == toolkit::ScrollView::Movement::Horizontal;
  if (!movesOneWay) return;
  // Also checks `addedSize`: a full list keeps its length, and drops a child at its end for each new one.
  if (countBefore != 0 && (addedSize > 0 || countBefore != count)) {
    AdjustForGrowthAtStart(addedSize > 0 ? addedSize : growth);
  }
  // If the list grew by less than was added in front, children have gone elsewhere and the
  // position may lie beyond the new end. An example is 80 added and 80 dropped, with a growth of
  // 0.
  if (growth < addedSize) KeepInBounds();
}

std::string ScrollViewComponent::FirstId() const { return children.empty() ? "" : children.front()->ID; }

// Returns the size of all children before this one; 0 if it is not in the list.
float ScrollViewComponent::SizeBefore(std::string_view id) const {
  const auto child = std::ranges::find(children, id, &ReactiveViewLayer::ViewElement::ID);
  if (child == children.begin() || child == children.end()) return 0;
  // The far edge of the previous child equals the size of all before this one. In a centered list,
  // its own offset is the distance it has moved from the first place.
  return childOffsets[static_cast<std::size_t>(child - children.begin()) - (IsCentered() ? 0 : 1)];
}

// Adjusts the position after the list has grown or shrunk by this much at its start.
void ScrollViewComponent::AdjustForGrowthAtStart(float growth) {
  // Read before the shift, which would move the target of a running spring along.
  const engine::Vector3 destination = frame_.Destination();
  const bool slidesIn = props->animateNewItemsOnChange && Direction() * ScrollCoordinate(destination) >= 0;
  // With Top and a growth of 80, the children move down by 80 and the content up by 80, so they
  // appear to stay in place.
  if (slidesIn || props->keepContentPositionOnChange) frame_.Shift(-ToScrollVector(Direction() * growth));
  if (slidesIn) frame_.SpringTo(destination, kSpringStrength);
}

void ScrollViewComponent::KeepInBounds() {
  const float scrolled = -Direction() * ScrollCoordinate(frame_.Destination());
  const float clamped = std::clamp(scrolled, 0.0f, children.empty() ? 0 : ScrollToShowLast(children.size() - 1));
  // Moving ends a running spring, so this happens only if its destination is out of range. With a
  // total of 800 in a view of 500, a distance of 380 becomes 300.
  if (clamped != scrolled) frame_.MoveTo(ToScrollVector(-Direction() * clamped));
}

void ScrollViewComponent::ScrollTo(int index) {
  // The index must be that of an existing child. The child comes to rest at the far end of the
  // view, or in the middle if the list is centered.
  frame_.SpringTo(ToScrollVector(-Direction() * ScrollToShowLast(static_cast<std::size_t>(index))), kSpringStrength);
}

int ScrollViewComponent::SideRelativeToView(int index) const {
  const float begin = index == 0 ? 0 : childOffsets[index - 1], end = childOffsets[index];
  // Uses the current position, not the target of a running animation. With rows of 100, a view of
  // 500 and a distance of 250, child 1 is before the view, children 2 to 7 are at least partly in
  // it, and child 8 is after it.
  const float scrolled = -Direction() * Position();
  if (end <= scrolled) return -1;
  return begin >= scrolled + Extent() ? 1 : 0;
}
