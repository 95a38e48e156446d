#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <vector>

#include "client/core/runtime/Action.h"
#include "engine/core/Math.h"
#include "toolkit/core/Layout.h"
#include "toolkit/core/Widget.h"

namespace Hux {

// Combines all widgets on and below its object into one block, so that other components can align it or match its size.
// A nested container counts as one block. Widgets that are inactive, or below an ExcludeFromHuxGWidgetContainer, are
// ignored.
//
// The size and the bounds are always up to date, even while this component is disabled. Only changes that widgets don't
// report require a call of ForceUpdateWidgetBounds or ForceFullUpdate.
class HuxGWidgetContainer : public toolkit::Layout {
 public:
  bool labelsUseWidgetCorners = false;  // false: a label is as large as its printed text
  bool widgetsCheckIsVisible = false;   // leaves out widgets that cannot be seen
  Action<> onChange;                    // called when the size or the position of the block has changed

  int Width();  // in units of this object
  int Height();
  engine::Bounds BoundsIn(const engine::SceneObject* space);  // relative to `space`; null: in world space
  bool HasAnyBounds();                                        // false if there are no active widgets
  bool IsEmpty();                                             // true if there are no widgets at all

  void RebuildWidgetCache();                     // finds the widgets and the nested containers again
  void ForceUpdateWidgetBounds();                // measures the widgets again
  void ForceFullUpdate(bool forceCacheRebuild);  // measures everything again, nested containers first
  std::vector<engine::Ref<toolkit::Widget>> GetCachedWidgets() const { return Cached(&Element::widget); }
  std::vector<engine::Ref<HuxGWidgetContainer>> GetCachedSubcontainers() const { return Cached(&Element::container); }
  int WidgetCount() const { return static_cast<int>(GetCachedWidgets().size()); }
  int SubContainerCount() const { return static_cast<int>(GetCachedSubcontainers().size()); }

  // Moves its object to the center of its contents, which stay in place.
  void CenterActiveElements();

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) {
    Fields<&HuxGWidgetContainer::labelsUseWidgetCorners, &HuxGWidgetContainer::widgetsCheckIsVisible>(type);
  }

 protected:
  void OnDestroy() override;
  void LayOut() override;

 private:
  // A widget, or a nested container.
  struct Element {
    engine::Ref<toolkit::Widget> widget{};
    engine::Ref<HuxGWidgetContainer> container{};
    Action<> onChanged{};                             // our listener for its changes
    std::optional<std::uint32_t> placementVersion{};  // the object's PlacementVersion when `bounds` was measured
    engine::Bounds bounds{};                          // in this container's space

    engine::Component* Target() const;
    Action<>& OnChange() const { return widget ? widget->onChange : container->onChange; }
  };

  template <class T>
  std::vector<T> Cached(T Element::*part) const {
    std::vector<T> parts;
    for (const Element& element : elements_) {
      if (element.*part) parts.push_back(element.*part);
    }
    return parts;
  }

  void CalculateSize();
  void RebuildCache();
  void SearchInChildren(const engine::SceneObject& object, std::vector<Element>& found);
  void ClearElements();
  void OnChildChanged(std::size_t index);
  bool IsActive(const Element& element) const;
  void UpdateBoundsOf(std::size_t index);

  std::vector<Element> elements_;
  std::optional<std::uint32_t> treeVersion_;  // the object's TreeVersion when `elements_` were found
  bool boundsDirty_ = true;
  bool hasAnyBounds_ = false;
  engine::Bounds bounds_;          // in this container's space
  engine::Bounds reportedBounds_;  // in world space, at the last call of `onChange`
};

}  // namespace Hux
