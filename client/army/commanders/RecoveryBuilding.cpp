/*
 * Switches an object and an optional animator parameter on while at least one of the local
 * player's commanders has a recovery slot other than 0. The state is worked out once on creation
 * and again on each tick until the building is destroyed.
 */
#include "client/army/commanders/RecoveryBuilding.h"

#include <algorithm>

#include "client/rules/data/CommanderData.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"

REGISTER_CLASS(RecoveryBuilding, BuildingViewBehaviour);

void RecoveryBuilding::OnCreate() {
  NoxTimeManager::Instance().OnHuxTick += {this, &RecoveryBuilding::Refresh};
  Refresh();
}

// Must name the same object and method as the subscription in OnCreate, or ticks would still reach
// a destroyed building.
void RecoveryBuilding::OnDestroy() { NoxTimeManager::Instance().OnHuxTick -= {this, &RecoveryBuilding::Refresh}; }

void RecoveryBuilding::Refresh() {
  isActive_ = std::ranges::any_of(LocalPlayerUtils::GetCommanders(),
                                  [](const auto& commander) { return commander->recoverySlot != 0; });
  ActiveStateGO->SetActive(isActive_);
  if (ActiveStateAnimator) ActiveStateAnimator->SetBool(ActivationParameter, isActive_);
}
