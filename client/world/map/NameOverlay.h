#pragma once

#include <cstdint>

#include "client/rules/world/EntityData.h"
#include "client/social/alliance/AllianceStore.h"
#include "client/world/map/PinnedView.h"

struct NameOverlayProperties : PinnedProperties {
  std::int64_t aid = 0;
};

// The name of the alliance that owns an alliance home, shown above it on the map.
class NameOverlay : public PinnedView<NameOverlayProperties> {
 public:
  static ReactiveViewLayer::ElementPtr CreateElement(const WorldShared::EntityData& home);
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  ReactiveViewLayer::FromStore<AllianceStore> alliances{this};  // names may arrive later
};
