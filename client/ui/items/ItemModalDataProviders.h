#pragma once

#include "client/ui/items/ItemModal.h"

// The strength to fight monsters: when there is more of it, and what brings some at once.
struct PvEStaminaIMDP : ItemModal::IItemModalDataProvider {
  bool NeedsUpdate() const override { return true; }
  std::optional<ItemModal::ItemModalButtonData> OneButtonData() const override;
  CostButton::InitData IconData() const override;
};

// What battles against players bring, a part of which no thief can take.
struct PvPCurrencyIMDP : ItemModal::IItemModalDataProvider {
  CostButton::InitData IconData() const override;
};

// What the player has done for the ranking of this season.
struct SeasonScoreIMDP : ItemModal::IItemModalDataProvider {
  CostButton::InitData IconData() const override;
};
