#pragma once

#include <memory>

#include "client/ui/kit/NoxPopup.h"

// Action: the window of a harvester has closed.
struct HarvesterPopupClose {};

// How much a harvester holds and brings, and a button that collects it. The camera is near the building meanwhile.
class HarvesterPopup : public NoxPopup {
 public:
  static void Open(const std::shared_ptr<BuildingData>& building);
  static HarvesterPopup* Instance();  // null while it is not open
  static bool IsOpen() { return Instance() != nullptr; }
};
