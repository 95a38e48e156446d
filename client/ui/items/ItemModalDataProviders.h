#pragma once

#include <optional>

#include "client/ui/items/ItemModal.h"

// Stamina for attacks. Shows when it regenerates, and offers items that restore it.
struct PvEStaminaIMDP : ItemModal::IItemModalDataProvider {
  bool NeedsUpdate() const override { return true; }
  std::optional<ItemModal::ItemModalButtonData> OneButtonData() const override;
  CostButton::InitData IconData() const override;
};

// Currency won in battles against players. Shows how much of it is protected from theft.
struct PvPCurrencyIMDP : ItemModal::IItemModalDataProvider {
  CostButton::InitData IconData() const override;
};

// The player's score in the ranking of this season.
struct SeasonScoreIMDP : ItemModal::IItemModalDataProvider {
  CostButton::InitData IconData() const override;
};
