#pragma once

#include <memory>

#include "client/progression/levelups/LogEntryData.h"
#include "client/ui/view/ViewComponent.h"
#include "toolkit/layout/Grid.h"

struct ProgressLogEntryProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<ProgressRewardLogData> logEntry;
};

// The reward for a milestone in the player's log, which he can claim until it expires.
class ProgressLogEntryView : public ReactiveViewLayer::View<ProgressLogEntryProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;
  void ComponentWillUnmount() override;

 protected:
  bool ShouldComponentUpdate(const Properties& newProps, const State& newState) override;

 private:
  void UpdateFromProps();
  void OnUpdate();  // each second
  void OnClaim();

  ReactiveViewLayer::Child<engine::SceneObject> claimButton{this, "ClaimButton"};
  ReactiveViewLayer::Child<toolkit::Label> topLbl{this, "TopLabel"};
  ReactiveViewLayer::Child<toolkit::Grid> rewardsGrid{this, "RewardGrid"};
};

// What a row of the log says about a reward that can be claimed.
struct ClaimCountdown {
  // False: that is all there is to say.
  static bool Show(const LogEntryData& entry, bool isClaimed, toolkit::Label& label, engine::SceneObject& claimButton);
  static engine::Vector3 SpawnPoint(const engine::SceneObject& claimButton, const engine::SceneObject& row);
};
