#pragma once

#include <cstdint>

#include "client/rules/world/EntityData.h"
#include "client/social/alliance/AllianceStore.h"
#include "client/world/map/PinnedView.h"

struct NameOverlayProperties : PinnedProperties {
  std::int64_t aid = 0;
};

// Which alliance has a place on the map, over it.
class NameOverlay : public PinnedView<NameOverlayProperties> {
 public:
  static ReactiveViewLayer::ElementPtr CreateElement(const WorldShared::EntityData& home);
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  ReactiveViewLayer::FromStore<AllianceStore> alliances{this};  // whose names come later
};
