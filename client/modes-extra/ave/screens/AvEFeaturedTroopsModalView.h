#pragma once

#include <string>

#include "client/ui/view/ViewComponent.h"

struct AvEFeaturedTroopsModalProperties : ReactiveViewLayer::GameObjectProperties {
  std::string aveConfigId;
};

// The units that a difficulty favors.
class AvEFeaturedTroopsModalView : public ReactiveViewLayer::View<AvEFeaturedTroopsModalProperties> {
 public:
  static void Open(const std::string& aveConfigId);

  ReactiveViewLayer::ElementPtr Render() override;
};
