#pragma once

#include <memory>
#include <string>

#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/rules/ave/AvEData.h"
#include "client/ui/view/ViewComponent.h"

// Properties of the views below. They are part of an island's card, and show the rewards for winning the island.
struct AvENodeInfoRewardProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const AvE::NodeData> nodeData;
  const AvENodeUIConfig* nodeConfig = nullptr;
};

// Rewards of a camp: levels for units, and goods.
struct AvENodeInfoDuoRewardGridView : ReactiveViewLayer::View<AvENodeInfoRewardProperties> {
  static ReactiveViewLayer::ElementPtr Element(std::string id, Properties props);
  ReactiveViewLayer::ElementPtr Render() override;
};

// Rewards of a row of camps: levels for all of the squad's units, and levels for one particular unit.
struct AvENodeInfoDuoRewardView : ReactiveViewLayer::View<AvENodeInfoRewardProperties> {
  static ReactiveViewLayer::ElementPtr Element(std::string id, Properties props);
  ReactiveViewLayer::ElementPtr Render() override;
};

// Rewards of a boss: goods.
struct AvENodeInfoSingleGridView : ReactiveViewLayer::View<AvENodeInfoRewardProperties> {
  static ReactiveViewLayer::ElementPtr Element(std::string id, Properties props);
  ReactiveViewLayer::ElementPtr Render() override;
};
