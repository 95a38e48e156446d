#pragma once

#include "client/ui/view/ViewComponent.h"

struct AnchorViewProps : ReactiveViewLayer::GameObjectProperties {
  enum class Location { Center, TopRight, TopLeft };

  Location ParentLocation = Location::Center;  // point of the parent to align with
  Location SourceLocation = Location::Center;  // point of this widget that is aligned
  engine::Vector2 Offset{0};
  float Scale = 1;
};

// Aligns its widget with its parent, once, when it is mounted. Shows nothing itself.
class AnchorViewComponent : public ReactiveViewLayer::View<AnchorViewProps> {
 public:
  using Location = AnchorViewProps::Location;

  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
  void ComponentDidMount() override;
};
