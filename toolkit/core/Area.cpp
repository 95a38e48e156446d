/*
 * Fits areas to their anchors and answers questions about the areas around them. Each anchored
 * side is found by converting the target's rectangle to the parent's space, taking a point along
 * it and adding an offset. FollowAnchors hands the result to SetSidesInParent only if it differs
 * from the last one, so clearing that stored result forces the sides to be applied again. Alpha
 * and visibility are worked out by recursion through the parent areas, which are looked up on
 * first use and cached until ParentHasChanged drops them.
 */
#include "toolkit/core/Area.h"

#include <algorithm>

#include "engine/core/SetIfChanged.h"
#include "toolkit/core/Panel.h"
#include "toolkit/core/Root.h"

namespace toolkit {

Vector4 Area::Transformed(const Vector4& sides, const engine::Matrix& matrix) {
  // Only two opposite corners are transformed; min and max put them back in order if the matrix
  // mirrors an axis. Mirrored in x, (0, 0, 10, 5) gives the corners (0, 0) and (-10, 5), and so
  // (-10, 0, 0, 5).
  const Vector2 a(matrix * Vector4(sides.x, sides.y, 0, 1)), b(matrix * Vector4(sides.z, sides.w, 0, 1));
  return {glm::min(a, b), glm::max(a, b)};
}

// Returns the rectangle of an anchor's target, in the space of `parent`.
Vector4 Area::SidesOf(const SceneObject& target, const SceneObject* parent) {
  Vector4 sides(0);
  if (const auto* widget = target.Get<Widget>()) {
    sides = widget->Sides();
  } else if (const auto* area = target.Get<Area>()) {
    sides = area->Sides();
  } else if (const auto* root = target.Get<Root>()) {
    sides = root->Sides();
  }
  if (&target == parent) return sides;
  return Transformed(sides, target.MatrixTo(parent));
}

void Area::AnchorTo(const Ref<SceneObject>& target, const Vector4& inset) {
  // Right and top insets are negated so that positive values point inwards: for a target from 0 to
  // 100, insets of 10 give 10 and 90. Assigning whole anchors also sets toParent back to false, so
  // FindParentTargets leaves these targets alone.
  leftAnchor = {target, 0, inset.x};
  bottomAnchor = {target, 0, inset.y};
  rightAnchor = {target, 1, -inset.z};
  topAnchor = {target, 1, -inset.w};
  ResetAnchors();
}

Vector4 Area::AnchoredSides() const {
  const SceneObject* parent = Owner().Parent();
  const SceneObject* lastTarget = nullptr;
  Vector4 targetSides(0);  // cached, because most areas anchor all sides to one target
  const auto findSide = [&](const Anchor& anchor, int low, int high, float defaultValue) {
    const SceneObject* target = anchor.target.Get();
    if (!target) return defaultValue;
    if (engine::SetIfChanged(lastTarget, target)) targetSides = SidesOf(*target, parent);
    // For a target from 0 to 200, relative 0.5 and absolute -20 give 80.
    return glm::mix(targetSides[low], targetSides[high], anchor.relative) + anchor.absolute;
  };
  const Vector2 at(Owner().LocalPosition());
  // Only the position is added, not the scale, because the anchored sides are in the parent's
  // space but must not depend on the area's own scale.
  const Vector4 ownSides = Sides() + Vector4(at, at);
  const Vector2 size(ownSides.z - ownSides.x, ownSides.w - ownSides.y);
  Vector4 sides = {findSide(leftAnchor, 0, 2, ownSides.x), findSide(bottomAnchor, 1, 3, ownSides.y),
                   findSide(rightAnchor, 0, 2, ownSides.z), findSide(topAnchor, 1, 3, ownSides.w)};
  // A side without an anchor moves along with the opposite one, which keeps the size.
  if (!leftAnchor.target) sides.x = sides.z - size.x;
  // If only the left side is anchored, at 30, an area from 10 to 60 becomes 30 to 80. If neither
  // side is, both lines give back its own sides.
  if (!rightAnchor.target) sides.z = sides.x + size.x;
  if (!bottomAnchor.target) sides.y = sides.w - size.y;
  if (!topAnchor.target) sides.w = sides.y + size.y;
  return sides;
}

void Area::FindParentTargets() {
  const std::array anchors = {&leftAnchor, &bottomAnchor, &rightAnchor, &topAnchor};
  if (std::ranges::none_of(anchors, &Anchor::toParent)) return;
  SceneObject* parent = Owner().Parent();
  while (parent && !parent->Get<Area>() && !parent->Get<Root>()) parent = parent->Parent();
  for (Anchor* anchor : anchors) {
    // Without an area or root above, the target becomes null, and AnchoredSides falls back to the
    // area's own side.
    if (anchor->toParent) anchor->target = parent;
  }
}

void Area::OnEnable() {
  FindParentTargets();
  UpdateAnchors();
}

void Area::UpdateAnchors() {
  ResetAnchors();
  FollowAnchors();
}

bool Area::FollowAnchors() {
  if (!IsAnchored()) return false;
  const Vector4 sides = AnchoredSides();
  // After ResetAnchors the optional is empty and equals no rectangle, so the sides are applied
  // even if they are the same as before.
  if (lastAnchoredSides_ == sides) return false;
  lastAnchoredSides_ = sides;
  SetSidesInParent(sides);
  return true;
}

Vector2 Area::Center() const {
  const Vector4 sides = Sides();
  return {(sides.x + sides.z) / 2, (sides.y + sides.w) / 2};
}

Vector2 Area::Size() const {
  const Vector4 sides = Sides();
  return {sides.z - sides.x, sides.w - sides.y};
}

std::array<Vector3, 4> Area::LocalCorners() const {
  const Vector4 sides = Sides();
  return {Vector3(sides.x, sides.y, 0), Vector3(sides.x, sides.w, 0), Vector3(sides.z, sides.w, 0),
          Vector3(sides.z, sides.y, 0)};
}

std::array<Vector3, 4> Area::WorldCorners() const {
  std::array<Vector3, 4> corners = LocalCorners();
  for (Vector3& corner : corners) corner = Owner().ToWorld(corner);
  return corners;
}

float Area::FinalAlpha() const {
  const Area* parentArea = ParentArea();
  return parentArea ? Alpha() * parentArea->FinalAlpha() : Alpha();
}

bool Area::IsShown() const {
  const Area* parentArea = ParentArea();
  return IsOwnShown() && (!parentArea || parentArea->IsShown());
}

// If a widget and a panel share an object, the panel is around the widget.
Area* Area::FindParentArea() const {
  const auto isCandidate = [this](const Area* area) { return area && area != this && area->IsEnabled(); };
  if (auto* panel = Owner().Get<Panel>(); isCandidate(panel) && !dynamic_cast<const Panel*>(this)) return panel;
  for (const SceneObject* at = Owner().Parent(); at; at = at->Parent()) {
    // The widget is checked before the panel because, on a shared object, the panel is the outer
    // of the two. The panel is then reached as the widget's own parent area.
    if (auto* widget = at->Get<Widget>(); isCandidate(widget)) return widget;
    if (auto* panel = at->Get<Panel>(); isCandidate(panel)) return panel;
  }
  return nullptr;
}

Area* Area::ParentArea() const {
  if (!isParentAreaKnown_) SetParentArea(FindParentArea());
  return parentArea_.Get();
}

void Area::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(leftAnchor, bottomAnchor, rightAnchor, topAnchor);
  initialState.Add([this] { ResetAnchors(); });
}

void Area::ParentHasChanged() {
  isParentAreaKnown_ = false;
  FindParentTargets();
}

}  // namespace toolkit
