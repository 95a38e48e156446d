/*
 * Declares the popup that lists the battles held by BattleDetailsStore. Callers go through the
 * static Open(), which also takes care of the combat UI behind it.
 */
#pragma once

#include "client/combat/reports/details/BattleDetailsStore.h"
#include "client/ui/view/ViewComponent.h"

// Popup with all battles that involve the player.
class BattleDetailsControllerView : public ReactiveViewLayer::View<> {
 public:
  static void Open();
  static float GetEntryHeight(const BattleDetails::BattleDetailsEntry& entry);

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  ReactiveViewLayer::FromStore<BattleDetails::BattleDetailsStore> battles{this};
};
