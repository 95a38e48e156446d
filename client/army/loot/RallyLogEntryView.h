#pragma once

#include <memory>

#include "client/army/loot/RallyLogData.h"
#include "client/social/alliance/AllianceStore.h"
#include "client/ui/view/ViewComponent.h"
#include "toolkit/layout/Grid.h"

struct RallyLogEntryProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<RallyLogData> logEntry;

  bool operator==(const RallyLogEntryProperties&) const = default;
};

// A rally in the player's log: the opponent, the result, rewards and losses.
class RallyLogEntryView : public ReactiveViewLayer::View<RallyLogEntryProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { UpdateFromProps(); }
  void ComponentDidUpdate() override { UpdateFromProps(); }

 private:
  void UpdateFromProps();

  ReactiveViewLayer::FromStore<AllianceStore> alliances{this};  // alliance names may arrive late
  ReactiveViewLayer::Child<toolkit::Grid> lootGrid{this, "LootGrid"}, rewardsGrid{this, "RewardGrid"};
};
