#pragma once

#include "client/ui/items/ItemModal.h"

// The player's action points in a run: when there is another one, and what brings some at once.
struct AvEActionPointsIMDP : ItemModal::IItemModalDataProvider {
  static std::string PointIcon();  // the path of the texture of one, for buttons that take some
  bool NeedsUpdate() const override { return true; }
  std::optional<ItemModal::ItemModalButtonData> OneButtonData() const override;
  CostButton::InitData IconData() const override;
};

// What runs cost an alliance: how much it has, who gave it, and where more comes from.
struct AvECurrencyIMDP : ItemModal::IItemModalDataProvider {
  std::optional<ItemModal::ItemModalButtonData> OneButtonData() const override;  // for who is in no alliance
  std::optional<ItemModal::ItemModalButtonData> LeftButtonData() const override;
  std::optional<ItemModal::ItemModalButtonData> RightButtonData() const override;
  CostButton::InitData IconData() const override;
};
