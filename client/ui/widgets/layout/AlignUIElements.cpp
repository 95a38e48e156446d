/*
 * Places the active items of a list one behind another along one axis, by first measuring them all
 * and then moving their objects. The first layout after the start normally just arranges them;
 * Reposition also marks the object as aligned and tells its listeners. A change of an item sets a
 * flag, which the next layout acts on if items are being followed. To be followed, an item must be
 * in the list when OnEnable subscribes to the changes.
 */
#include "client/ui/widgets/layout/AlignUIElements.h"

#include <cmath>
#include <ranges>

#include "client/core/runtime/Coroutines.h"
#include "client/ui/widgets/UIUtils.h"
#include "engine/core/Find.h"

namespace Hux {

REGISTER_CLASS(AlignUIElements, toolkit::Layout);

using engine::SceneObject;
using engine::Vector3;
using engine::Vector4;

// ---- Items

engine::Component* AlignedObject::Target() const {
  if (widget) return widget.Get();
  return widgetHolder.Get();
}

SceneObject* AlignedObject::RuntimeContainer() const {
  if (container) return container.Get();
  return Target() ? &Target()->Owner() : nullptr;
}

bool AlignedObject::IsActive() const {
  const engine::Component* target = Target();
  // The target is tested first, because only with a target is RuntimeContainer certain to return
  // an object.
  return target && target->IsEnabled() && target->Owner().IsActive() && RuntimeContainer()->IsActive() &&
         (!widget || widget->IsRendering());
}

float AlignUIElements::CustomRound(float f) {
  const float size = std::abs(f);
  const float integerPart = std::floor(size);
  // 10.05 becomes 10, while -10.5 becomes -11: the size is rounded without its sign, which is put
  // back afterwards.
  const float roundedSize = size - integerPart > 0.1f ? std::ceil(size) : integerPart;
  return std::copysign(roundedSize, f);
}

Vector4 AlignUIElements::GetObjectBounds(const AlignedObject& item) const {
  engine::Bounds bounds;
  if (item.widget) {
    bounds = UIUtils::GetWidgetBounds(*item.widget, &Owner(), item.labelUsesWidgetCorners);
  } else if (item.widgetHolder) {
    bounds = item.widgetHolder->BoundsIn(&Owner());
  }
  const Vector3 min = bounds.Min();
  const Vector3 max = bounds.Max();
  return {CustomRound(min.x), CustomRound(min.y), CustomRound(max.x), CustomRound(max.y)};
}

float AlignUIElements::GetPixelSize(const AlignedObject& item, Direction direction) const {
  // The size is the difference of two rounded sides, not a rounded difference: sides at -10.5 and
  // 10.5 become -11 and 11, which makes 22.
  const Vector4 sides = GetObjectBounds(item);
  return direction == Direction::Horizontal ? sides.z - sides.x : sides.w - sides.y;
}

const AlignedObject* AlignUIElements::GetLastActiveItem() const {
  return engine::FindIf(std::views::reverse(alignedObjects), &AlignedObject::IsActive);
}

// ---- Positions

void AlignUIElements::Reposition() {
  Arrange();
  // Set before the listeners are called, so that IsReady already returns true for them.
  isAligned_ = true;
  NotifyReady();
}

void AlignUIElements::Arrange() {
  const int axis = alignmentDirection == Direction::Horizontal ? 0 : 1;
  const float direction = alignmentDirection == Direction::Horizontal ? 1 : -1;
  const AlignedObject* lastItem = GetLastActiveItem();
  // The total size and the steps between positions both use this, so they agree on whether there
  // is a gap behind the last item.
  const auto gapAfter = [&](const AlignedObject& item) {
    if (&item == lastItem && lastElementNeverHasOffset) return 0.0f;
    return item.overrideOffset ? item.customOffset : defaultOffset;
  };

  // Items may be moved only after all have been measured: one may lie within another.
  struct Slot {
    const AlignedObject* item;
    float size;
  };
  std::vector<Slot> slots;
  float totalSize = 0;
  for (const AlignedObject& item : alignedObjects) {
    if (!item.IsActive()) continue;
    slots.push_back({&item, GetPixelSize(item, alignmentDirection)});
    totalSize += slots.back().size + gapAfter(item);
  }

  float fractionBeforeOrigin = 1;
  switch (alignment) {
    case Alignment::Decreasing: break;
    case Alignment::Centered: fractionBeforeOrigin = 0.5f; break;
    case Alignment::Increasing: fractionBeforeOrigin = 0; break;
    default: engine::log::Error("Unhandled Alignment!");
  }
  // Horizontal items of 40 and 60 with gaps of 10 have a total of 120; centered, they start at -60
  // and -10. In a column, the direction is -1, so positions fall from item to item.
  float nextPosition = std::nearbyint(-direction * fractionBeforeOrigin * totalSize);
  for (const auto& [item, size] : slots) {
    SceneObject& object = *item->RuntimeContainer();
    Vector3 position = object.LocalPosition();
    // A container goes to the middle of its slot: behind a widget of 20 without a gap, a container
    // of 50 lands at 20 + 25 = 45.
    const float target = nextPosition + direction * (item->widgetHolder ? size * 0.5f : 0);
    // Items that are already in position are not moved, because that would make their followers update.
    if (std::abs(position[axis] - target) > 0.1f) {
      position[axis] = target;
      object.SetLocalPosition(position);
    }
    nextPosition += direction * (size + gapAfter(*item));
  }
}

// ---- Updates

void AlignUIElements::OnCreate() {
  if (!alignedObjects.empty()) return;
  for (const auto& child : Owner().Children()) {
    AlignedObject item;
    // A child that has both components counts as a container.
    item.widgetHolder = child->Get<HuxGWidgetContainer>();
    if (!item.widgetHolder) item.widget = child->Get<toolkit::Widget>();
    if (item.Target()) alignedObjects.push_back(item);
  }
}

// Becomes ready one frame after everything below it. Until then, it arranges what it can.
void AlignUIElements::OnStart() {
  isStarting_ = true;
  RequestLayout();
  const Action<> reposition(this, &AlignUIElements::Reposition);
  UIUtils::WaitForUIDependencies([reposition] { Coroutines::NextFrame(reposition); }, UIUtils::GetUIDependencies(this));
}

static Action<>* OnChangeOf(const AlignedObject& item) {
  if (item.widget) return &item.widget->onChange;
  return item.widgetHolder ? &item.widgetHolder->onChange : nullptr;
}

void AlignUIElements::OnEnable() {
  for (const AlignedObject& item : alignedObjects) {
    if (Action<>* onChange = OnChangeOf(item)) *onChange += {this, &AlignUIElements::OnWidgetsChanged};
  }
}

void AlignUIElements::OnDisable() {
  for (const AlignedObject& item : alignedObjects) {
    if (Action<>* onChange = OnChangeOf(item)) *onChange -= {this, &AlignUIElements::OnWidgetsChanged};
  }
  NotifyDeactivated();
}

void AlignUIElements::Remember(engine::InitialState& initialState) {
  Layout::Remember(initialState);
  initialState.Add([this] { isStarting_ = true; });
}

void AlignUIElements::OnWidgetsChanged() {
  // The work is left to LayOut, so several changes before it lead to a single arrangement.
  widgetsChanged_ = true;
  if (FollowsItems()) RequestLayout();
}

// The first layout doesn't report that it is ready. Otherwise listeners would set up a window while it is being drawn.
void AlignUIElements::LayOut() {
  const bool isStarting = std::exchange(isStarting_, false);
  const bool isFollowing = FollowsItems() && widgetsChanged_;
  // Cleared only while items are followed. A change made before that stays pending for the first
  // layout after tracking is switched on.
  if (isFollowing) widgetsChanged_ = false;
  if (!isStarting && !isFollowing) return;
  if (isAligned_) {
    Reposition();
  } else {
    Arrange();
  }
}

}  // namespace Hux
