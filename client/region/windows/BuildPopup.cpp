#include "client/region/windows/BuildPopup.h"

#include "client/session/FeatureKillManager.h"

REGISTER_CLASS(BuildPopup, NoxPopup);

Hux::WindowInfoPtr BuildPopup::Open(const Hux::Action<>&, const Hux::Action<>&) {
  FeatureKillManager::DisabledUI();
  return nullptr;
}
BuildPopup* BuildPopup::Instance() { return nullptr; }
void BuildPopup::removeUnwantedBuildOptions(std::vector<const BuildingConfig*>&) {}
int BuildPopup::UnlockStatusSort(const BuildingConfig&, const BuildingConfig&) { return 0; }
