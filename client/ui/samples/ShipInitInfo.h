#pragma once

#include "client/ui/window/WindowInfo.h"

namespace Hux::Samples {

// For a window about one ship.
struct ShipInitInfo : WindowInitInfo {
  explicit ShipInitInfo(int ship) : ship(ship) {}
  int ship;
};

}  // namespace Hux::Samples
