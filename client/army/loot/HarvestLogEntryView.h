/*
 * Declares the view of one harvest log entry, with one grid for loot and one for rewards.
 * UpdateFromProps runs after mounting and again after each update, so the first display and later
 * changes share one path.
 */
#pragma once

#include <memory>

#include "client/army/loot/HarvestLogData.h"
#include "client/ui/view/ViewComponent.h"
#include "toolkit/layout/Grid.h"

struct HarvestLogEntryProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<HarvestLogData> logEntry;
  bool canClaim = false;

  // Compares the entry by pointer, not by content, so properties that share an entry changed in
  // place still count as equal.
  bool operator==(const HarvestLogEntryProperties&) const = default;
};

// A harvest in the player's log: who brought what, and what was lost on the way.
class HarvestLogEntryView : public ReactiveViewLayer::View<HarvestLogEntryProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { UpdateFromProps(); }
  void ComponentDidUpdate() override { UpdateFromProps(); }

 protected:
  bool ShouldComponentUpdate(const Properties& newProps, const State& newState) override;

 private:
  void UpdateFromProps();

  ReactiveViewLayer::Child<toolkit::Grid> lootGrid{this, "LootGrid"}, rewardsGrid{this, "RewardGrid"};
};
