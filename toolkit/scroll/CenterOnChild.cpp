/*
 * Picks a child and lets a SpringPanel move the scroll view's panel until that child is in the
 * center. Recenter runs when this is enabled and when the scroll view reports the end of a drag;
 * it takes the active child nearest to where the fling would end, and passes it to CenterOn.
 * Extend does its part whenever the scroll view measures its content.
 */
#include "toolkit/scroll/CenterOnChild.h"

#include <algorithm>

#include "engine/core/NotifyAll.h"
#include "toolkit/scroll/SpringPanel.h"

namespace toolkit {

REGISTER_CLASS(CenterOnChild, Component);

void CenterOnChild::FollowScrollView() {
  scrollView_ = Owner().GetInParents<ScrollView>();
  if (scrollView_) scrollView_->onDragFinished += Action<>(this, &CenterOnChild::Recenter);
}

void CenterOnChild::OnEnable() {
  FollowScrollView();
  Recenter();
}

// Tries again if OnEnable found no scroll view, or found one but could center nothing, for
// instance because no child was active yet. The first case needs all of OnEnable, as the listener
// is missing, too.
void CenterOnChild::OnStart() {
  if (!scrollView_) {
    OnEnable();
  } else if (!centered_) {
    Recenter();
  }
}

void CenterOnChild::OnDisable() {
  if (scrollView_) scrollView_->onDragFinished -= Action<>(this, &CenterOnChild::Recenter);
}

std::vector<SceneObject*> CenterOnChild::GetCenterOnItems() const {
  std::vector<SceneObject*> items;
  for (const auto& child : Owner().Children()) {
    if (child->IsActiveInHierarchy()) items.push_back(child.get());
  }
  return items;
}

// Returns the vector from the object to the center of the panel's region, in the panel's space.
static Vector2 OffsetToCenter(const Panel& panel, const SceneObject& object) {
  return Vector2(panel.FinalClipRegion()) - Vector2(panel.Owner().ToLocal(object.Position()));
}

void CenterOnChild::Extend(Vector4& sides) const {
  const std::vector<SceneObject*> items = GetCenterOnItems();
  if (!IsActiveAndEnabled() || !scrollView_ || items.empty()) return;
  const Vector4 region = scrollView_->Region();
  const Vector2 half = Vector2(region.z - region.x, region.w - region.y) / 2.0f;
  const auto positionOf = [&](const SceneObject* item) {
    return Vector2(scrollView_->Owner().ToLocal(item->Position()));
  };
  Vector2 low = positionOf(items.front());
  Vector2 high = low;
  for (const SceneObject* item : items) {
    low = glm::min(low, positionOf(item));
    high = glm::max(high, positionOf(item));
  }
  // Half a region on each side lets the outermost positions reach the center. With a region 300
  // high and items at 0 and -1900, the content spans -2050 to 150.
  sides = {low - half, high + half};
}

void CenterOnChild::Recenter() {
  const Panel* panel = scrollView_ ? scrollView_->GetPanel() : nullptr;
  const std::vector<SceneObject*> items = GetCenterOnItems();
  if (!panel || items.empty()) return;
  const Vector2 ahead = scrollView_->RemainingFlingDistance();
  CenterOn(*std::ranges::min_element(items, {}, [&](const SceneObject* item) {
    // The fling would shift each item by `ahead`, so what remains is its distance from the center
    // afterwards.
    const Vector2 offset = OffsetToCenter(*panel, *item) - ahead;
    return glm::dot(offset, offset);
  }));
}

void CenterOnChild::CenterOn(SceneObject* target) {
  const Panel* panel = scrollView_ ? scrollView_->GetPanel() : nullptr;
  if (!panel || !target) return;
  Vector2 offset = OffsetToCenter(*panel, *target);
  for (int axis = 0; axis < 2; ++axis) {
    if (!scrollView_->MovesAlong(axis)) offset[axis] = 0;
  }
  SceneObject& moved = panel->Owner();
  // This comes before the check for the same target, so onFinished is also called when the same
  // child returns to the center.
  SpringPanel::Begin(moved, moved.LocalPosition() + Vector3(offset, 0), springStrength)->onFinished +=
      Action<>(this, &CenterOnChild::OnArrival);
  if (centered_ == target) return;
  // Set before the listeners run, so that CenteredObject already returns the new child to them.
  centered_ = target;
  engine::NotifyAll([this] { return "CenterOnChild.onCenter of " + ObjectName(); }, onCenter, target);
}

void CenterOnChild::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(onCenter, onFinished, centered_);
}

void CenterOnChild::OnArrival() {
  engine::NotifyAll([this] { return "CenterOnChild.onFinished of " + ObjectName(); }, onFinished);
}

}  // namespace toolkit
