#pragma once

#include "client/progression/levelups/ClaimCountdown.h"
#include "client/social/chat/Message.h"
#include "client/ui/view/ViewComponent.h"
#include "toolkit/layout/Grid.h"

// A row of the chat with a gift to the player, which can be claimed until it expires.
class RewardLogEntryView : public ReactiveViewLayer::View<SocialActivity::MessageViewProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { UpdateFromProps(); }
  void ComponentDidUpdate() override { UpdateFromProps(); }

 protected:
  bool ShouldComponentUpdate(const Properties& newProps, const State& newState) override;

 private:
  RewardLogData* Entry() const;  // null for an entry of another kind
  void UpdateFromProps();
  void OnClaim();

  ReactiveViewLayer::Child<engine::SceneObject> claimButton{this, "ClaimButton"};
  ReactiveViewLayer::Child<toolkit::Label> topLbl{this, "TopLabel"};
  ReactiveViewLayer::Child<toolkit::Grid> rewardsGrid{this, "RewardGrid"};
  ClaimCountdown countdown;
};
