#pragma once

#include <string>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/world/map/HexOverlayProperties.h"

struct NPCInfoOverlayProperties : HexOverlayProperties {
  std::vector<RedeemerObject> lootList;
  std::string name = "NPC";
  bool isRewards = false;  // for those who take part, rather than loot for who wins
};

// Tells beside a target that the computer defends what it is called and what there is to win.
class NPCInfoOverlay : public PinnedView<NPCInfoOverlayProperties> {
 public:
  static ReactiveViewLayer::ElementPtr CreateElement(const HexOverlayProperties& generalProps);
  ReactiveViewLayer::ElementPtr Render() override;
};
