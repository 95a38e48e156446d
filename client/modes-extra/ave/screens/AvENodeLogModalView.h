#pragma once

#include <memory>

#include "client/rules/ave/AvEData.h"
#include "client/ui/view/ViewComponent.h"

struct AvENodeLogModalProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const AvE::NodeData> node;
};

// The battles for an island.
class AvENodeLogModalView : public ReactiveViewLayer::View<AvENodeLogModalProperties> {
 public:
  static void Open(std::shared_ptr<const AvE::NodeData> node);

  ReactiveViewLayer::ElementPtr Render() override;
};
