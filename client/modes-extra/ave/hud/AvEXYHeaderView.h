#pragma once

#include <string>

#include "client/ui/view/ViewComponent.h"

struct AvEXYHeaderProperties : ReactiveViewLayer::GameObjectProperties {
  std::string title;
  int numerator = 0, denominator = 0;
  bool useContainerBounds = false;
};

// A title, and how many there are of how many.
class AvEXYHeaderView : public ReactiveViewLayer::View<AvEXYHeaderProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
};
