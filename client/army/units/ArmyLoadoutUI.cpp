#include "client/army/units/ArmyLoadoutUI.h"

#include "client/session/FeatureKillManager.h"

Hux::WindowInfoPtr ArmyLoadoutUI::Open(const std::shared_ptr<::BuildingData>&,
                                       const std::shared_ptr<BasePlayerArmyDataProvider>&, const std::string&,
                                       const std::shared_ptr<const ArmySelect::TargetInfo>&) {
  FeatureKillManager::DisabledUI();
  return {};
}
