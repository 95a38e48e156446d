#pragma once

#include "client/rules/data/HexPos.h"
#include "client/world/map/OffScreenTarget.h"

struct AvEOffscreenTargetProperties : ReactiveViewLayer::GameObjectProperties {
  HexPos pos;  // position of the island
};

// A button at the edge of the screen that points to an island off screen, and moves the camera there.
class AvEOffscreenTarget : public ReactiveViewLayer::View<AvEOffscreenTargetProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 protected:
  explicit AvEOffscreenTarget(OffScreenTarget::Style style) : style_(style) {}

 private:
  void OnClicked();

  const OffScreenTarget::Style style_;
};

struct AvERewardOffscreenTarget : AvEOffscreenTarget {  // points to rewards that the player can collect
  AvERewardOffscreenTarget() : AvEOffscreenTarget(OffScreenTarget::Style::AvEReward) {}
};
struct AvEBossOffscreenTarget : AvEOffscreenTarget {  // points to the next boss
  AvEBossOffscreenTarget() : AvEOffscreenTarget(OffScreenTarget::Style::AvEBoss) {}
};
struct AvELocalPlayerOffscreenTarget : AvEOffscreenTarget {  // points to the local player
  AvELocalPlayerOffscreenTarget() : AvEOffscreenTarget(OffScreenTarget::Style::AvEPlayer) {}
};
