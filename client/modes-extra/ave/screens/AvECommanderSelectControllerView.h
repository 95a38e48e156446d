#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/army/select/TargetInfo.h"
#include "client/rules/ave/AvEData.h"
#include "client/ui/view/ViewComponent.h"

struct AvECommanderSelectControllerProperties : ReactiveViewLayer::GameObjectProperties {
  std::vector<ArmySelect::CommanderInfo> commanders;
  std::shared_ptr<const AvE::InstanceData> instanceData;
  std::vector<std::string> initialSelectedCommanderIds;
};

// The player chooses who comes along.
class AvECommanderSelectControllerView : public ReactiveViewLayer::View<AvECommanderSelectControllerProperties> {
 public:
  static void Open(std::shared_ptr<const AvE::InstanceData> instanceData,
                   std::vector<ArmySelect::CommanderInfo> commanders, std::vector<std::string> initialSelected);

  ReactiveViewLayer::ElementPtr Render() override;
};
