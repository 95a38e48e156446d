#pragma once

#include <cstdint>
#include <memory>

#include "client/rules/ave/AvEData.h"
#include "client/rules/world/HexGrid.h"
#include "client/ui/view/ViewComponent.h"

struct AvEStratSnapProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const AvE::InstanceData> instanceData;
  WorldShared::HexGrid<std::uint8_t> openNodeMap;  // as AvEUtils::UpdateOpenNodeMap fills it
};

// A picture of a squad's map from above.
class AvEStratSnapView : public ReactiveViewLayer::View<AvEStratSnapProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
};
