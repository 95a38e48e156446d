#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/world/EntityData.h"
#include "client/session/logs/LogData.h"
#include "client/ui/view/ViewComponent.h"

struct ProgressBasedRewardsProperties : ReactiveViewLayer::GameObjectProperties {
  std::vector<WorldShared::RewardData> rewardData;  // the milestones in order
  std::int32_t progress = 0;
  std::string eid;  // id of the target with these milestones; `faction` is the target's
  WorldShared::EntityFaction faction{};
  bool hasOutcome = false;  // the fight is over, and taps do nothing
};

// The milestones of a target that is fought more than once. A tap on a reached milestone claims its reward.
class ProgressBasedRewardsView : public ReactiveViewLayer::View<ProgressBasedRewardsProperties> {
 public:
  using Milestones = std::vector<WorldShared::RewardData>;
  static constexpr int SizePerReward = 100;  // width of a milestone in the row, and on a progress bar below it

  static float GetPercentProgress(const Properties& properties);  // from 0 to 1; all milestones count the same
  static float GetProgressPosition(const Milestones& rewardData, std::int32_t progress);
  static int GetMaxCompletedIndex(const Properties& properties);  // -1: none is reached
  static Properties MakeProperties(const WorldShared::EntityData& target);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;

 private:
  static std::shared_ptr<ProgressRewardLogData> FindProgressLogEntry(std::int32_t milestone, std::string_view eid);
  void OnRewardClicked(int index);
  void OnLogChanged(const LogData&);
  void OnLogEntryUpdated(const std::shared_ptr<LogEntryData>& entry, std::int32_t index);
};
