#pragma once

#include "client/ui/view/ViewComponent.h"

struct AnchorViewProps : ReactiveViewLayer::GameObjectProperties {
  enum class Location { Center, TopRight, TopLeft };

  Location ParentLocation = Location::Center;  // which place of the widget around it ...
  Location SourceLocation = Location::Center;  // ... this one of its own comes to
  engine::Vector2 Offset{0};
  float Scale = 1;
};

// Puts its widget to a place of the widget around it, once. It shows nothing of its own.
class AnchorViewComponent : public ReactiveViewLayer::View<AnchorViewProps> {
 public:
  using Location = AnchorViewProps::Location;

  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
  void ComponentDidMount() override;
};
