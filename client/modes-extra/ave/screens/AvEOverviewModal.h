#pragma once

#include <string>

#include "client/ui/view/ViewComponent.h"

struct AvEOverviewModalProperties : ReactiveViewLayer::GameObjectProperties {
  std::string aveId;
};

// How a run stands, and each of its squads.
class AvEOverviewModal : public ReactiveViewLayer::View<AvEOverviewModalProperties> {
 public:
  static void Open(const std::string& aveId);

  ReactiveViewLayer::ElementPtr Render() override;
};
