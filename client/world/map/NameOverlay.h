#pragma once

#include <cstdint>
#include <string>

#include "client/rules/world/EntityData.h"
#include "client/social/alliance/AllianceStore.h"
#include "client/world/map/PinnedView.h"

struct NameOverlayProperties : PinnedProperties {
  std::int64_t aid = 0;
  std::string playerName;  // shown in place of the alliance's name
};

// The name of the alliance that owns an alliance home, shown above it on the map. It can also name a player, with the
// tag of their alliance.
class NameOverlay : public PinnedView<NameOverlayProperties> {
 public:
  static ReactiveViewLayer::ElementPtr CreateElement(const WorldShared::EntityData& home);
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  ReactiveViewLayer::FromStore<AllianceStore> alliances{this};  // names may arrive later
};
