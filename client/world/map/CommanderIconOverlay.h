#pragma once

#include <string>

#include "client/rules/data/HexPos.h"
#include "client/world/map/PinnedView.h"

struct CommanderIconOverlayProperties : PinnedProperties {
  std::string commanderId;
  HexPos hexPos;
};

// The portrait of the commander who holds a place, shown above it. A tap selects the place.
class CommanderIconOverlay : public PinnedView<CommanderIconOverlayProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnClicked();
};
