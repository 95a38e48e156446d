#pragma once

#include <string>
#include <vector>

#include "client/rules/data/HexPos.h"
#include "client/world/map/PinnedView.h"

struct HexInfoOverlayProperties : PinnedProperties {
  std::string title, description;
  HexPos hexPos;
  std::string texturePath;               // empty: no picture
  std::vector<std::string> additionals;  // up to two more lines
};

// A panel that describes a hex of the map.
class HexInfoOverlay : public PinnedView<HexInfoOverlayProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
};
