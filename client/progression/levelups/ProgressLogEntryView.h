/*
 * Declares a log card whose mounting and update hooks run the same refresh, and whose properties
 * can be compared to avoid needless renders.
 */
#pragma once

#include <memory>

#include "client/progression/levelups/ClaimCountdown.h"
#include "client/session/logs/LogEntryData.h"
#include "client/ui/view/ViewComponent.h"
#include "toolkit/layout/Grid.h"

struct ProgressLogEntryProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<ProgressRewardLogData> logEntry;

  // Compares the shared pointer and not the entry behind it, so a change made inside the same
  // entry does not count as a difference.
  bool operator==(const ProgressLogEntryProperties&) const = default;
};

// An entry of the player's log with the reward for a milestone, which can be claimed until it expires.
class ProgressLogEntryView : public ReactiveViewLayer::View<ProgressLogEntryProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { UpdateFromProps(); }
  void ComponentDidUpdate() override { UpdateFromProps(); }

 protected:
  bool ShouldComponentUpdate(const Properties& newProps, const State& newState) override;

 private:
  void UpdateFromProps();
  void OnClaim();

  // These children are looked up by name, so the names must match those that Render binds.
  ReactiveViewLayer::Child<engine::SceneObject> claimButton{this, "ClaimButton"};
  ReactiveViewLayer::Child<toolkit::Label> topLbl{this, "TopLabel"};
  ReactiveViewLayer::Child<toolkit::Grid> rewardsGrid{this, "RewardGrid"};
  ClaimCountdown countdown;
};
