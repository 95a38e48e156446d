#pragma once

#include "client/rules/data/HexPos.h"
#include "client/world/map/OffScreenTarget.h"

struct AvEOffscreenTargetProperties : ReactiveViewLayer::GameObjectProperties {
  HexPos pos;  // of the island
};

// A button at the edge of the screen that points to an island out of sight, and leads there.
class AvEOffscreenTarget : public ReactiveViewLayer::View<AvEOffscreenTargetProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 protected:
  explicit AvEOffscreenTarget(OffScreenTarget::Style style) : style_(style) {}

 private:
  void OnClicked();

  const OffScreenTarget::Style style_;
};

struct AvERewardOffscreenTarget : AvEOffscreenTarget {  // to what the player can collect
  AvERewardOffscreenTarget() : AvEOffscreenTarget(OffScreenTarget::Style::AvEReward) {}
};
struct AvEBossOffscreenTarget : AvEOffscreenTarget {  // to the next boss
  AvEBossOffscreenTarget() : AvEOffscreenTarget(OffScreenTarget::Style::AvEBoss) {}
};
struct AvELocalPlayerOffscreenTarget : AvEOffscreenTarget {  // to where he stands
  AvELocalPlayerOffscreenTarget() : AvEOffscreenTarget(OffScreenTarget::Style::AvEPlayer) {}
};
