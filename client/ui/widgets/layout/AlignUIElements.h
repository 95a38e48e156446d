#pragma once

#include <vector>

#include "client/ui/widgets/layout/HuxGWidgetContainer.h"
#include "client/ui/widgets/UIDependency.h"

namespace Hux {

// One item of a row or column: a widget, or a container of widgets.
struct AlignedObject {
  engine::Ref<engine::SceneObject> container;  // the object to move; null: the object of `widget` or `widgetHolder`
  engine::Ref<toolkit::Widget> widget;
  engine::Ref<HuxGWidgetContainer> widgetHolder;
  bool overrideOffset = false;  // the gap behind the item is `customOffset`
  float customOffset = 0;
  bool labelUsesWidgetCorners = false;  // false: a label is as large as its printed text

  engine::SceneObject* RuntimeContainer() const;
  engine::Component* Target() const;  // the widget or the container
  bool IsActive() const;              // inactive items take no room

  static void describe(auto& type) {
    Fields<&AlignedObject::container, &AlignedObject::widget, &AlignedObject::widgetHolder,
           &AlignedObject::overrideOffset, &AlignedObject::customOffset, &AlignedObject::labelUsesWidgetCorners>(type);
  }
};

struct AlignUIElementsDefault {
  bool TrackAllWidgetChanged = false;  // as if all aligners had `trackWidgetsChanged`
};

// Lines up widgets of any size in a row or a column, relative to its own position. Widgets are placed at the start of
// their slots, so they need a left pivot in rows and a top pivot in columns; containers are centered in their slots.
//
// Without a list of objects, it uses its children. Call Reposition after changing texts or activating items.
class AlignUIElements : public toolkit::Layout, public UIDependency {
 public:
  enum class Direction { Vertical, Horizontal };  // downwards, rightwards
  // The row ends, is centered, or starts at this object.
  enum class Alignment { Decreasing, Centered, Increasing };

  Direction alignmentDirection = Direction::Vertical;
  Alignment alignment = Alignment::Centered;
  std::vector<AlignedObject> alignedObjects;
  float defaultOffset = 0;  // the gap behind each item
  bool lastElementNeverHasOffset = false;
  bool trackWidgetsChanged = false;  // also repositions when its items change
  static inline AlignUIElementsDefault Defaults;

  void Reposition();
  bool IsReady() const override { return isAligned_; }

  // Returns left, bottom, right and top in local space, in whole units.
  engine::Vector4 GetObjectBounds(const AlignedObject& item) const;
  float GetPixelSize(const AlignedObject& item, Direction direction) const;  // in whole units
  const AlignedObject* GetLastActiveItem() const;
  // Rounds away from 0, unless the fraction is a tenth or less.
  static float CustomRound(float f);

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) {
    Fields<&AlignUIElements::alignmentDirection, &AlignUIElements::alignment, &AlignUIElements::alignedObjects,
           &AlignUIElements::defaultOffset, &AlignUIElements::lastElementNeverHasOffset,
           &AlignUIElements::trackWidgetsChanged>(type);
    type.method("Reposition", &AlignUIElements::Reposition);
  }

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;
  void OnDestroy() override { NotifyDeactivated(); }
  void LayOut() override;

 private:
  void Arrange();
  void OnWidgetsChanged();
  bool FollowsItems() const { return trackWidgetsChanged || Defaults.TrackAllWidgetChanged; }

  bool widgetsChanged_ = false;
  bool isStarting_ = false;
  bool isAligned_ = false;
};

}  // namespace Hux
