#include "client/region/harvest/Harvester.h"

REGISTER_CLASS(Harvester, BuildingViewBehaviour);

void Harvester::SetBuildingData(const std::shared_ptr<BuildingData>&) {}
void Harvester::ShowAllSlots() {}
