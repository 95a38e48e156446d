#pragma once

#include "client/ui/widgets/layout/HuxGWidgetContainer.h"
#include "client/ui/widgets/UIDependency.h"

namespace Hux {

// Resizes the widget, scale, collider or panel of its object to match another widget or container: for example a
// background to match a text, or a touch area to match a group of icons.
class MatchWidgetSize : public engine::Component, public UIDependency {
 public:
  enum class MatchDirection { Horizontal, Vertical, All };
  enum class WhatToResize { Widget, LocalScale, ColliderBox, PanelClipping };

  engine::Ref<toolkit::Widget> widgetToMatch;
  engine::Ref<HuxGWidgetContainer> containerToMatch;  // takes precedence if both are set
  MatchDirection matchDirection = MatchDirection::All;
  WhatToResize whatToResize = WhatToResize::Widget;
  bool resizeInWorldSpace = false;      // true: matches the size on the screen; false: matches the size in local units
  bool labelUsesWidgetCorners = false;  // false: a widget becomes as large as the printed text of a label
  int minSize = 0, maxSize = 0;         // 0: no limit
  int tileSize = 0;                     // above 1: rounds up to a multiple; exact multiples get a whole tile more
  int offset = 0;                       // added after the limits and tiles

  void Resize();
  bool IsReady() const override { return isMatched_; }

  static void describe(auto& type) {
    Fields<&MatchWidgetSize::widgetToMatch, &MatchWidgetSize::containerToMatch, &MatchWidgetSize::matchDirection,
           &MatchWidgetSize::whatToResize, &MatchWidgetSize::resizeInWorldSpace,
           &MatchWidgetSize::labelUsesWidgetCorners, &MatchWidgetSize::minSize, &MatchWidgetSize::maxSize,
           &MatchWidgetSize::tileSize, &MatchWidgetSize::offset>(type);
  }

 protected:
  void OnCreate() override { Resize(); }
  void OnEnable() override;
  void OnDisable() override;

 private:
  struct Size {
    int width = 0, height = 0;
  };
  Size Measure() const;
  Size ToOwnUnits(const Size& size) const;
  int Adjust(int size) const;
  void Apply(int axis, int size);

  bool isMatched_ = false;
};

}  // namespace Hux
