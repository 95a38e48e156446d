#pragma once

#include <cstdint>
#include <string>

#include "client/ui/items/CostButton.h"
#include "toolkit/controls/Button.h"
#include "toolkit/sprites/Sprite.h"

class ItemHintOverlay;
class ItemSelectorPopup;

// One kind of item in an ItemSelectorPopup, and how many of it the player has.
class ItemSelectorCard : public engine::Component {
 public:
  bool IsEnabled = false;     // it can be selected
  bool IsBuyThrough = false;  // it finishes everything at once

  void Initialize(std::int32_t sortIndex, const ::Item& item, ItemSelectorPopup& parent);  // throws for other items
  bool updateState();  // shows whether it is enabled, and the count
  void SelectCard();
  void Deselect();
  bool IsSelected() const { return m_selected; }

  const ::Item& Item() const { return *m_item; }
  const ConsumableConfigData* ConsumableConfig() const { return m_consumableConfig; }  // null for what has no uses

  static std::int32_t CompareTo(const ItemSelectorCard& lhs, const ItemSelectorCard& rhs);
  static std::string GetConsumableValue(const ConsumableConfigData& config);  // what its card says of it

 private:
  const ::Item* m_item = nullptr;
  const ConsumableConfigData* m_consumableConfig = nullptr;
  std::int32_t m_sortIndex = 0;
  bool m_selected = false;
};
