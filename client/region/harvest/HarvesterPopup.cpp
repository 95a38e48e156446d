#include "client/region/harvest/HarvesterPopup.h"

REGISTER_CLASS(HarvesterPopup, NoxPopup);

void HarvesterPopup::Open(const std::shared_ptr<BuildingData>&) {}
HarvesterPopup* HarvesterPopup::Instance() { return nullptr; }
