#pragma once

#include "toolkit/core/Widget.h"

namespace Hux {

// Keeps its object at an edge or the center of another widget.
class MatchWidgetPosition : public engine::Component {
 public:
  // Left, Right, Top and Bottom affect only one axis.
  enum class MatchAnchor { Left, Right, Top, Bottom, CenterTop, Center, CenterBottom, CenterLeft, CenterRight };

  engine::Ref<toolkit::Widget> widgetToMatch;  // if it is a label, only its printed text is matched
  MatchAnchor matchAnchor = MatchAnchor::Left;
  engine::Vector3 offset{0};  // distance from the anchor, in this object's units

  void Reposition();

  static void describe(auto& type) {
    Fields<&MatchWidgetPosition::widgetToMatch, &MatchWidgetPosition::matchAnchor, &MatchWidgetPosition::offset>(type);
  }

 protected:
  void OnCreate() override { Reposition(); }
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace Hux
