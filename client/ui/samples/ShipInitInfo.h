#pragma once

#include "client/ui/window/WindowInfo.h"

namespace Hux::Samples {

// Tells a window which ship it shows.
struct ShipInitInfo : WindowInitInfo {
  explicit ShipInitInfo(int ship) : ship(ship) {}
  int ship;
};

}  // namespace Hux::Samples
