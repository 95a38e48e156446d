#pragma once

#include <string>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/world/map/HexOverlayProperties.h"

struct NPCInfoOverlayProperties : HexOverlayProperties {
  std::vector<RedeemerObject> lootList;
  std::string name = "NPC";
  bool isRewards = false;  // true: rewards for all participants; false: loot for the winner
};

// A panel with the name of a computer-controlled target, and what can be won there.
class NPCInfoOverlay : public PinnedView<NPCInfoOverlayProperties> {
 public:
  NPCInfoOverlay() : PinnedView("HexInfo") {}
  static ReactiveViewLayer::ElementPtr CreateElement(const HexOverlayProperties& generalProps);
  ReactiveViewLayer::ElementPtr Render() override;
};
