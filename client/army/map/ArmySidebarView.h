#pragma once

#include "client/army/map/SidebarStore.h"
#include "client/combat/reports/details/BattleDetailsStore.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/map/SelectionStore.h"

struct ArmySidebarProperties : ReactiveViewLayer::GameObjectProperties {
  bool wantsLockedArmies = true, wantsArmyRentals = true, wantsUnlockedSlots = true, showBattleDetails = true;
};

// The column at the right edge of the screen: a button that leads to all battles, and the slots for the player's
// armies.
class ArmySidebarView : public ReactiveViewLayer::View<ArmySidebarProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  ReactiveViewLayer::ElementPtr CreateBattleDetailsButton();
  ReactiveViewLayer::ElementPtr CreateArmyStatusDisplay(const SidebarData& element) const;
  bool ShouldShowSlot(CmdrDisplayStatus status) const;
  bool IsSelected(const SidebarData& element) const;
  void UpdateBadgeCount();
  void OnBattleDetailsClicked();

  int battleDetailsBadgeCount = 0;  // the number on the button
  BattleDetails::BaseCombatStatus baseCombatStatus{};
  ReactiveViewLayer::FromStore<SidebarStore> sidebar{this};
  ReactiveViewLayer::FromStore<SelectionStore> selection{this};
};
