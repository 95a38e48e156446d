#pragma once

#include <string>

#include "client/ui/view/ViewComponent.h"

struct AvEXYHeaderProperties : ReactiveViewLayer::GameObjectProperties {
  std::string title;
  int numerator = 0, denominator = 0;
  bool useContainerBounds = false;  // fills the surrounding widget
};

// A title with a ratio such as "3/5".
class AvEXYHeaderView : public ReactiveViewLayer::View<AvEXYHeaderProperties> {
 public:
  static ReactiveViewLayer::ElementPtr Element(std::string id, Properties props);

  ReactiveViewLayer::ElementPtr Render() override;
};
