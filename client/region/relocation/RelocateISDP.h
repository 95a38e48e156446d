#pragma once

#include <string>

#include "client/rules/data/HexPos.h"
#include "client/ui/items/BasicISDP.h"

// Moves the player's base to a hex of the map in exchange for an item. The payment is applied immediately; the base
// moves when the world server confirms it.
class RelocateISDP : public BasicISDP {
 public:
  explicit RelocateISDP(HexPos pos) : m_pos(pos) {}

  std::string title() const override { return "ID_UI_RELOCATE_TITLE"; }
  void InitUI(engine::SceneObject& parent) override;
  bool IncludeBuyThroughIfBuyable() const override { return false; }
  bool ShouldIncludeItem(const ConsumableConfigData& config) const override;
  void OnSelected(const Item& item, bool needsBuy) override;

 private:
  const HexPos m_pos;
};

// Like RelocateISDP, but the world server picks the hex.
class RelocateRandomISDP : public BasicISDP {
 public:
  std::string title() const override { return "ID_UI_RELOCATE_RANDOM_TITLE"; }
  void InitUI(engine::SceneObject& parent) override;
  bool IncludeBuyThroughIfBuyable() const override { return false; }
  bool ShouldIncludeItem(const ConsumableConfigData& config) const override;
  void OnSelected(const Item& item, bool needsBuy) override;
};
