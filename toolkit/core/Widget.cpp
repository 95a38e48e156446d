/*
 * Handles the size, color, start and movement of widgets, and measures whole subtrees. Setting the
 * size or pivot marks the geometry for rebuilding and calls the listeners at once, whereas a move
 * of the object itself is found later by DetectMovement, during the update of the panel tree. A
 * widget has no panel until Start has run; OnEnable passes it to Panel::StartLater, while Remember
 * and MeasuredArea call Start directly because they cannot wait.
 */
#include "toolkit/core/Widget.h"

#include <cmath>
#include <optional>

#include "engine/core/NotifyAll.h"
#include "engine/physics/Collider.h"
#include "toolkit/core/Panel.h"

namespace toolkit {

REGISTER_CLASS(Area, Component);
REGISTER_CLASS(Widget, Area);

void (*Widget::applyNamedColor)(Widget&) = nullptr;

// Relies on the order of the enum, three pivots per row from the top. Right is 5: column 5 % 3 = 2
// gives x = 1, and row 5 / 3 = 1 gives y = 1 - 0.5 = 0.5.
Vector2 PivotOffset(Pivot pivot) {
  const int index = static_cast<int>(pivot);
  return {static_cast<float>(index % 3) / 2, 1 - static_cast<float>(index / 3) / 2};
}

// ---- Size and position

void Widget::SetDimensions(int width, int height) {
  width = std::max(width, 0);
  height = std::max(height, 0);
  // The side that is not the basis is replaced, whatever the caller passed. Based on the width,
  // 300 with a ratio of 1.5 gives a height of 200, and SetHeight alone has no effect.
  if (aspectRatio > 0 && keepAspectRatio == AspectRatio::BasedOnWidth) {
    height = static_cast<int>(std::lrint(static_cast<float>(width) / aspectRatio));
  } else if (aspectRatio > 0 && keepAspectRatio == AspectRatio::BasedOnHeight) {
    width = static_cast<int>(std::lrint(static_cast<float>(height) * aspectRatio));
  }
  if (width == width_ && height == height_) return;
  width_ = width;
  height_ = height;
  FitCollider();
  MarkAsChanged();
  // Listeners come last, when the size and the collider already agree.
  engine::NotifyAll("Widget.onDimensionsChanged", onDimensionsChanged);
  NotifyChange();
}

void Widget::NotifyChange() {
  if (onChange) engine::NotifyAll([this] { return "Widget.onChange of " + ObjectName(); }, onChange);
}

void Widget::SetPivot(Pivot pivot) {
  if (pivot == pivot_) return;
  pivot_ = pivot;
  FitCollider();
  MarkAsChanged();
  NotifyChange();
}

Vector4 Widget::Sides() const {
  const Vector2 pivot = PivotOffset();
  const Vector2 size(width_, height_);
  // A widget of 100 by 40 has the sides -50, -20, 50, 20 with a centered pivot, and 0, -40, 100, 0
  // with the pivot at the top left.
  return {-size * pivot, size * (1.0f - pivot)};
}

void Widget::SetSidesInParent(const Vector4& sides) {
  SceneObject& object = Owner();
  const Vector2 low(sides), high(sides.z, sides.w);
  // Puts the object where the pivot lies between the sides: from 10 to 110, a centered pivot gives
  // x = 60. The depth in z is kept.
  object.SetLocalPosition({glm::mix(low, high, PivotOffset()), object.LocalPosition().z});
  SetDimensions(static_cast<int>(std::lrint(high.x - low.x)), static_cast<int>(std::lrint(high.y - low.y)));
}

void Widget::FitCollider() {
  auto* box = autoResizeBoxCollider ? Owner().Get<engine::BoxCollider>() : nullptr;
  if (!box) return;
  box->SetCenter({Center(), box->Center().z});
  box->SetSize({width_, height_, box->Size().z});
}

// ---- Appearance

void Widget::SetDepth(int depth) {
  if (depth == depth_) return;
  depth_ = depth;
  // Only the order changes, so the geometry stays valid. Without a panel there is nothing to sort
  // yet.
  if (panel_) Panel::SortAgain();
}

void Widget::SetColor(const Color& color) { SetAndRedraw(color_, color); }

void Widget::SetAlpha(float alpha) { SetColor({color_.r, color_.g, color_.b, alpha}); }

Color Widget::ShownColor() const { return {color_.r, color_.g, color_.b, FinalAlpha()}; }

bool Widget::IsVisible() const {
  return IsActiveAndEnabled() && IsShown() && FinalAlpha() > 0 && (!panel_ || panel_->Shows(*this));
}

void Widget::SetColorLookupName(const std::string& name) {
  if (name == colorLookupName_) return;
  colorLookupName_ = name;
  // Skips widgets of a template: their copies take the color themselves.
  if (applyNamedColor && Owner().GetScene()) applyNamedColor(*this);
}

Shader* Widget::GetShader() const {
  static const Held<Shader> shader = Shader::Find("HuxG/UI/BlendColored");
  return shader.Get();
}

// ---- Panel

void Widget::Start() {
  if (hasStarted_) return;
  // Set before the work, so that a nested call returns at once.
  hasStarted_ = true;
  panel_ = &Panel::FindOrAdd(Owner());
  FitCollider();
  if (applyNamedColor) applyNamedColor(*this);
}

void Widget::OnEnable() {
  Area::OnEnable();
  Panel::StartLater(*this);
}

bool Widget::DetectMovement(Panel& panel) {
  const std::uint32_t placementVersion = Owner().PlacementVersion();
  const std::uint32_t panelPlacementVersion = panel.Owner().PlacementVersion();
  // Versions are cheap to compare and spare widgets at rest the matrix product below.
  if (placementVersion == snapshot_.placementVersion && panelPlacementVersion == snapshot_.panelPlacementVersion)
    return false;
  snapshot_.placementVersion = placementVersion;
  snapshot_.panelPlacementVersion = panelPlacementVersion;
  const engine::Matrix toPanel = panel.FromWorld() * Owner().LocalToWorld();
  const auto isSame = [&](int column) {  // apart from rounding errors, which occur when the whole panel has moved
    // Column 3 holds the translation, in units of the panel, and gets a wider tolerance than the
    // axes.
    return glm::all(
        glm::lessThan(glm::abs(toPanel[column] - snapshot_.toPanel[column]), Vector4(column < 3 ? 1e-5f : 1e-3f)));
  };
  // The stored matrix stays as it is here, so small steps add up against the last reported
  // position and are noticed in the end.
  if (isSame(0) && isSame(1) && isSame(2) && isSame(3)) return false;
  snapshot_.toPanel = toPanel;
  isMoved_ = true;
  return true;
}

int Widget::RenderQueue() const { return panel_ ? panel_->RenderQueueOf(*this) : -1; }

void Widget::Remember(engine::InitialState& initialState) {
  Start();  // applies the named color, so that it is remembered
  Area::Remember(initialState);
  initialState.Keep(onChange, onDimensionsChanged, keepAspectRatio, aspectRatio, autoResizeBoxCollider,
                    colorLookupName_);
  // Copies the current values and restores them through the setters, so that sorting, redrawing
  // and listeners follow as for any other change.
  initialState.Add([this, color = color_, pivot = pivot_, width = width_, height = height_, depth = depth_,
                    isRendering = isRendering_] {
    SetColor(color);
    SetDepth(depth);
    SetPivot(pivot);
    SetDimensions(width, height);
    SetRendering(isRendering);
    snapshot_.placementVersion = 0;  // so that listeners are notified even if it is back in the same position
    // Resetting the version is not enough: an equal matrix would still count as no movement.
    snapshot_.toPanel = engine::Matrix(0);
  });
}

void Widget::ParentHasChanged() {
  Area::ParentHasChanged();
  // A widget that has not started yet looks for its panel in Start.
  if (hasStarted_) panel_ = &Panel::FindOrAdd(Owner());
}

// Returns the area to measure for a widget. For a widget in a clipped list below `top`, this is the frame of the list,
// because the widget may be far outside of it.
static const Area& MeasuredArea(Widget& widget, const SceneObject& top) {
  widget.Start();
  const Panel* panel = widget.GetPanel();
  // If `top` is the clipped panel itself, its widgets are measured one by one.
  const bool isClipped = panel && panel->HasClipping() && &panel->Owner() != &top && panel->Owner().IsBelow(top);
  return isClipped ? static_cast<const Area&>(*panel) : widget;
}

engine::Bounds CalculateBounds(const SceneObject& top, const SceneObject& relativeTo) {
  std::vector<Widget*> widgets;
  // Below an inactive top no widget is active in the hierarchy, so inactive ones have to be
  // included to find any.
  top.GetAllInChildren(widgets, top.IsActiveInHierarchy() ? engine::Inactive::Excluded : engine::Inactive::Included);
  const engine::Matrix toSpace = relativeTo.WorldToLocal();
  std::optional<engine::Bounds> bounds;
  for (Widget* widget : widgets) {
    for (const Vector3& corner : MeasuredArea(*widget, top).WorldCorners()) {
      const Vector3 point(toSpace * Vector4(corner, 1));
      // Starts at the first corner instead of an empty box at the origin, which would stretch the
      // result to include the origin.
      if (!bounds) bounds = engine::Bounds{point, Vector3(0)};
      bounds->Include(point);
    }
  }
  return bounds.value_or(engine::Bounds{});
}

}  // namespace toolkit
