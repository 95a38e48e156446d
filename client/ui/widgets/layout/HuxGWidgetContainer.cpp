/*
 * Merges the bounds of widgets and nested containers below an object into one box, and tells
 * listeners when that box changes. The public getters first bring their data up to date:
 * RebuildCache searches the hierarchy if its version has changed, UpdateBoundsOf measures elements
 * whose placement is new, and CalculateSize merges the active ones. Changes reported by elements
 * only clear a stored version and request a layout, so the work waits for the next layout or
 * getter call. Listeners run in the middle of this and may change the hierarchy, so the code
 * checks its elements again after such calls.
 */
#include "client/ui/widgets/layout/HuxGWidgetContainer.h"

#include <algorithm>
#include <cmath>

#include "client/ui/widgets/layout/ExcludeFromHuxGWidgetContainer.h"
#include "client/ui/widgets/UIUtils.h"
#include "engine/core/NotifyAll.h"

namespace Hux {

REGISTER_CLASS(HuxGWidgetContainer, toolkit::Layout);
REGISTER_CLASS(ExcludeFromHuxGWidgetContainer, engine::Component);

using engine::SceneObject;
using engine::Vector3;
using toolkit::Widget;

// ---- Size

int HuxGWidgetContainer::Width() {
  // Even a plain read can measure again and call `onChange`, so callers must expect listeners to
  // run here.
  CalculateSize();
  return hasAnyBounds_ ? static_cast<int>(std::lrint(bounds_.size.x)) : 0;
}

int HuxGWidgetContainer::Height() {
  CalculateSize();
  return hasAnyBounds_ ? static_cast<int>(std::lrint(bounds_.size.y)) : 0;
}

engine::Bounds HuxGWidgetContainer::BoundsIn(const SceneObject* space) {
  CalculateSize();
  return bounds_.Transformed(Owner().MatrixTo(space));
}

bool HuxGWidgetContainer::HasAnyBounds() {
  CalculateSize();
  return hasAnyBounds_;
}

// Needs only the search and no measuring. Inactive widgets are elements too, so a block can have a
// width of 0 without being empty.
bool HuxGWidgetContainer::IsEmpty() {
  RebuildCache();
  return elements_.empty();
}

static bool IsSame(const engine::Bounds& a, const engine::Bounds& b) {
  return engine::Near(a.center, b.center) && engine::Near(a.size * 0.5f, b.size * 0.5f);
}

void HuxGWidgetContainer::LayOut() { CalculateSize(); }

void HuxGWidgetContainer::CalculateSize() {
  RebuildCache();
  // Uses an index, because nested containers notify listeners, which may add or destroy objects.
  for (std::size_t i = 0; i < elements_.size(); ++i) UpdateBoundsOf(i);
  // Nothing marks the bounds as dirty when only the visibility of a widget changes, so with
  // widgetsCheckIsVisible they are merged on every call.
  if (!boundsDirty_ && !widgetsCheckIsVisible) return;
  boundsDirty_ = hasAnyBounds_ = false;
  if (elements_.empty()) return;

  const engine::Bounds oldBounds = bounds_;
  for (const Element& element : elements_) {
    if (!IsActive(element)) continue;
    // The first active element replaces the old box instead of extending it. A single widget from
    // x = 40 to 60 thus gives a width of 20, without stretching the box to the origin.
    if (!hasAnyBounds_) bounds_ = element.bounds;
    hasAnyBounds_ = true;
    bounds_.Include(element.bounds);
  }
  if (!hasAnyBounds_) bounds_ = {};

  const engine::Bounds inWorld = bounds_.Transformed(Owner().LocalToWorld());
  if (IsSame(bounds_, oldBounds) && IsSame(inWorld, reportedBounds_)) return;
  // Stored before the listeners run: if one of them asks for the size, the nested call finds
  // nothing new and does not notify again.
  reportedBounds_ = inWorld;
  // Must stay the last step of this method, because a listener may destroy this container.
  engine::NotifyAll([this] { return "HuxGWidgetContainer.onChange of " + ObjectName(); }, onChange);
}

// ---- Contents

engine::Component* HuxGWidgetContainer::Element::Target() const {
  if (widget) return widget.Get();
  return container.Get();
}

void HuxGWidgetContainer::RebuildCache() {
  if (treeVersion_ == Owner().TreeVersion()) return;
  treeVersion_ = Owner().TreeVersion();
  // Set even if the search finds the same elements, because a change in the hierarchy can still
  // alter which of them count.
  boundsDirty_ = true;
  std::vector<Element> found;
  SearchInChildren(Owner(), found);
  // With the same elements in the same order, their measured bounds and versions stay valid. A
  // destroyed element has a null target and never matches, so OnChange can be used in the loop
  // below.
  if (std::ranges::equal(found, elements_, {}, &Element::Target, &Element::Target)) {
    for (const Element& element : elements_) {  // pooled widgets lose their listeners, so this adds them again
      // Removing before adding leaves one listener, whether or not the old one was still there.
      element.OnChange() -= element.onChanged;
      element.OnChange() += element.onChanged;
    }
    return;
  }

  // Old listeners hold indexes into the old list, so they must be gone before the new list
  // replaces it.
  ClearElements();
  elements_ = std::move(found);
  for (std::size_t i = 0; i < elements_.size(); ++i) {
    elements_[i].onChanged = [self = engine::Ref(this), i] {
      if (self) self->OnChildChanged(i);
    };
    elements_[i].OnChange() += elements_[i].onChanged;
  }
}

// Only repeats the search. Elements that are found again keep their measurements;
// ForceUpdateWidgetBounds discards those of widgets.
void HuxGWidgetContainer::RebuildWidgetCache() {
  treeVersion_.reset();
  RebuildCache();
}

void HuxGWidgetContainer::ForceUpdateWidgetBounds() {
  for (Element& element : elements_) {
    if (element.widget) element.placementVersion.reset();
  }
  RequestLayout();
}

void HuxGWidgetContainer::ForceFullUpdate(bool forceCacheRebuild) {
  if (forceCacheRebuild) RebuildWidgetCache();
  // The loop runs over a copy of the references, because an update may notify listeners that
  // change `elements_`. The check skips containers destroyed meanwhile.
  for (const auto& container : GetCachedSubcontainers()) {
    if (container) container->ForceFullUpdate(forceCacheRebuild);
  }
  ForceUpdateWidgetBounds();
  CalculateSize();
}

// Adds parents before their descendants, an order that CenterActiveElements relies on. Inactive
// objects are included, and IsActive leaves them out later.
void HuxGWidgetContainer::SearchInChildren(const SceneObject& object, std::vector<Element>& found) {
  if (object.Get<ExcludeFromHuxGWidgetContainer>()) return;
  auto* container = object.Get<HuxGWidgetContainer>();
  // The owner also carries a container, which must not end the search at its root.
  if (container && &object != &Owner()) {
    found.push_back({.container = container});
    return;
  }
  std::vector<Widget*> widgets;
  object.AppendAll(widgets);
  for (Widget* widget : widgets) found.push_back({.widget = widget});
  for (const auto& child : object.Children()) SearchInChildren(*child, found);
}

void HuxGWidgetContainer::ClearElements() {
  for (const Element& element : std::exchange(elements_, {})) {
    if (element.Target()) element.OnChange() -= element.onChanged;
  }
}

void HuxGWidgetContainer::Remember(engine::InitialState& initialState) {
  Layout::Remember(initialState);
  initialState.Keep(onChange);
  initialState.Add([this] {  // pooled widgets lose their listeners, so this container must search for its widgets again
    ClearElements();
    treeVersion_.reset();
  });
}

void HuxGWidgetContainer::OnDestroy() { ClearElements(); }

// Measures nothing yet, so several changes within one frame lead to one measurement and one
// report.
void HuxGWidgetContainer::OnChildChanged(std::size_t index) {
  if (index < elements_.size()) elements_[index].placementVersion.reset();
  RequestLayout();
}

bool HuxGWidgetContainer::IsActive(const Element& element) const {
  const engine::Component* part = element.Target();
  if (!part || !part->IsActiveAndEnabled()) return false;
  // Reads the field directly, because UpdateBoundsOf has already brought the nested container up
  // to date.
  if (element.container) return element.container->hasAnyBounds_;
  return !widgetsCheckIsVisible || element.widget->IsVisible();
}

// Measures an element again if it has changed or moved.
void HuxGWidgetContainer::UpdateBoundsOf(std::size_t index) {
  // A copy, because CalculateSize may notify listeners that rebuild `elements_`. If the nested
  // block has changed, its `onChange` also runs OnChildChanged, which clears the stored version so
  // that the block is measured again below.
  const auto container = elements_[index].container;
  if (container) container->CalculateSize();
  if (index >= elements_.size() || !elements_[index].Target()) return;
  Element& element = elements_[index];
  const std::uint32_t placementVersion = element.Target()->Owner().PlacementVersion();
  if (element.placementVersion == placementVersion) return;
  element.placementVersion = placementVersion;
  element.bounds = element.container ? element.container->BoundsIn(&Owner())
                                     : UIUtils::GetWidgetBounds(*element.widget, &Owner(), labelsUseWidgetCorners);
  boundsDirty_ = true;
}

// ---- Centering

// Moves an object by `offset`, which is in the coordinates of `space`.
static void Shift(SceneObject& object, const SceneObject& space, const Vector3& offset) {
  // A w of 0 applies the rotation and scale of the matrix but not its translation, as an offset
  // requires.
  object.SetLocalPosition(object.LocalPosition() +
                          Vector3(space.MatrixTo(object.Parent()) * engine::Vector4(offset, 0)));
}

// Moves the contents by the negative center and then the owner by the center, so the two cancel
// out on screen. With contents centered at (0, 10), they move down by 10 and the owner up by 10.
void HuxGWidgetContainer::CenterActiveElements() {
  if (!HasAnyBounds()) return;
  const SceneObject* shifted = nullptr;  // the object moved last; its descendants moved with it
  for (const Element& element : elements_) {
    if (!element.Target()) continue;
    SceneObject& object = element.Target()->Owner();
    // Widgets on the owner cannot move apart from it. As parents come before their descendants,
    // comparing with the object moved last is enough to avoid moving a descendant twice.
    if (&object == &Owner() || !object.IsActiveInHierarchy() || (shifted && object.IsBelow(*shifted))) continue;
    Shift(object, Owner(), -bounds_.center);
    shifted = &object;
  }
  Shift(Owner(), Owner(), bounds_.center);
}

}  // namespace Hux
