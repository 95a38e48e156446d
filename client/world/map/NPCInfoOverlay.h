#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/rules/world/ObjectData.h"
#include "client/world/map/PinnedView.h"

// What the panels beside a selected hex are told of it.
struct HexOverlayProperties : PinnedProperties {
  std::shared_ptr<WorldShared::EntityData> entity;      // who holds the hex; null when nobody does
  std::shared_ptr<WorldShared::ObjectData> objectData;  // what stands there, or null
};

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
