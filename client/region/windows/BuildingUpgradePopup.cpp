#include "client/region/windows/BuildingUpgradePopup.h"

REGISTER_CLASS(BuildingUpgradePopup, NoxPopup);

Hux::WindowInfoPtr BuildingUpgradePopup::Open(const std::shared_ptr<BuildingData>&) { return nullptr; }
