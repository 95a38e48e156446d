#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "client/core/runtime/Action.h"
#include "engine/core/Math.h"
#include "toolkit/core/Layout.h"
#include "toolkit/core/Widget.h"

namespace Hux {

// Makes one block of all widgets on and below its object, so that others can line it up, or be as large as it is.
// A container further below is a block in the block. What lies below an ExcludeFromHuxGWidgetContainer does not count,
// nor do widgets that are switched off.
class HuxGWidgetContainer : public toolkit::Layout {
 public:
  bool labelsUseWidgetCorners = false;  // else a label is as large as its printed text
  bool widgetsCheckIsVisible = false;   // leaves out widgets that cannot be seen
  Action<> onChange;                    // its size or place has changed

  // Always as things stand, even while it is switched off.
  int Width();  // in its own units
  int Height();
  engine::Bounds BoundsIn(const engine::SceneObject* space);  // of another object; null: the world
  bool HasAnyBounds();                                        // whether any widget counts
  bool IsEmpty();                                             // whether there are none at all

  // Moves its object to the middle of what it holds, which stays where it is.
  void CenterActiveElements();

  void Remember(engine::MadeState& made) override;

  static void describe(auto& type) {
    Fields<&HuxGWidgetContainer::labelsUseWidgetCorners, &HuxGWidgetContainer::widgetsCheckIsVisible>(type);
  }

 protected:
  void OnDestroy() override;
  void LayOut() override;

 private:
  // A widget, or a container within.
  struct Element {
    engine::Ref<toolkit::Widget> widget{};
    engine::Ref<HuxGWidgetContainer> container{};
    Action<> onChanged{};                      // what it calls
    std::optional<std::uint32_t> placement{};  // the version that `bounds` holds for
    engine::Bounds bounds{};                   // in this container's space

    engine::Component* Part() const;
    Action<>& OnChange() const { return widget ? widget->onChange : container->onChange; }
  };

  void CalculateSize();
  void RebuildCache();
  void SearchInChildren(const engine::SceneObject& object, std::vector<Element>& found);
  void DropElements();
  void OnChildChanged(std::size_t index);
  bool IsActive(const Element& element) const;
  void FollowElement(std::size_t index);

  std::vector<Element> elements_;
  std::optional<std::uint32_t> treeVersion_;  // that these are of
  bool boundsDirty_ = true;
  bool hasAnyBounds_ = false;
  engine::Bounds bounds_;      // in its own space
  engine::Bounds toldBounds_;  // in the world
};

}  // namespace Hux
