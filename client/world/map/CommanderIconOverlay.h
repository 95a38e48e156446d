#pragma once

#include <cstdint>
#include <string>

#include "client/rules/data/HexPos.h"
#include "client/world/map/PinnedView.h"

struct CommanderIconOverlayProperties : PinnedProperties {
  std::string commanderId;
  HexPos hexPos;
  std::int32_t level = -1;  // negative: not shown
  float scale = 1;
};

// The portrait of the commander who holds a place, shown above it. A tap selects the place.
class CommanderIconOverlay : public PinnedView<CommanderIconOverlayProperties> {
 public:
  CommanderIconOverlay() : PinnedView("ArmyGO") {}

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnClicked();
};
