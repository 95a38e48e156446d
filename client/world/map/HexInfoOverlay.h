#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/rules/data/HexPos.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/map/PinnedView.h"

struct HexInfoOverlayProperties : PinnedProperties {
  std::string title, description;
  HexPos hexPos;
  std::int32_t tier = 0;                 // tier of the object on the hex; not shown
  std::string texturePath;               // empty: no picture
  std::vector<std::string> additionals;  // up to two more lines
};

// A panel that describes a hex of the map. Also requires "continentContext" in the view context.
class HexInfoOverlay : public PinnedView<HexInfoOverlayProperties> {
 public:
  HexInfoOverlay() : PinnedView("HexInfo") {}
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
};
