#pragma once

#include <string>

#include "client/ui/window/WindowInfo.h"

namespace Hux::Samples {

// For a window about one ship.
struct ShipInitInfo : WindowInitInfo {
  explicit ShipInitInfo(int ship) : ship(ship) {}
  int ship;
};
void OpenShipWindow(std::string_view layer, const std::string& name, int ship);

}  // namespace Hux::Samples
