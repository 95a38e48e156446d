#pragma once

#include <optional>
#include <string>

#include "client/ui/items/ItemModal.h"

// Item window about action points in a run: the time until the next one, and a button to get more.
struct AvEActionPointsIMDP : ItemModal::IItemModalDataProvider {
  static std::string PointIcon();  // texture path of the action point icon, for buttons that cost points
  bool NeedsUpdate() const override { return true; }
  std::optional<ItemModal::ItemModalButtonData> OneButtonData() const override;
  CostButton::InitData IconData() const override;
};

// Item window about the currency that an alliance pays for runs: the balance, who contributed, and how to get more.
struct AvECurrencyIMDP : ItemModal::IItemModalDataProvider {
  std::optional<ItemModal::ItemModalButtonData> OneButtonData() const override;  // empty for members of an alliance
  std::optional<ItemModal::ItemModalButtonData> LeftButtonData() const override;
  std::optional<ItemModal::ItemModalButtonData> RightButtonData() const override;
  CostButton::InitData IconData() const override;
};
