/*
 * Opens a window by its name on the layer with the given name, and hands it the ship's id in a
 * ShipInitInfo.
 */
#include "client/ui/samples/FleetWindows.h"

#include "client/ui/window/WindowManager.h"
#include "client/ui/window/layers/WindowLayerManager.h"

namespace Hux::Samples {

void OpenShipWindow(std::string_view layer, const std::string& name, int ship) {
  WindowManager::Instance()->Open(UI::WindowLayerManager::Instance()->GetByName(layer), name,
                                  std::make_shared<ShipInitInfo>(ship));
}

}  // namespace Hux::Samples
