#pragma once

#include <cstdint>
#include <string>

#include "client/ui/items/CostButton.h"
#include "toolkit/sprites/Sprite.h"

class ItemHintOverlay;
class ItemSelectorPopup;

// One kind of item in an ItemSelectorPopup, and how many of it the player has.
class ItemSelectorCard : public engine::Component {
 public:
  bool IsEnabled = false;     // the card can be selected
  bool IsBuyThrough = false;  // the card stands for finishing everything immediately

  void Initialize(std::int32_t sortIndex, const ::Item& item, ItemSelectorPopup& parent);  // throws for non-consumables
  bool updateState();  // refreshes the enabled look and the count
  void SelectCard();   // deselects the others
  void Deselect();
  bool IsSelected() const { return m_selected; }

  const ::Item& Item() const { return *m_item; }
  const ConsumableConfigData* ConsumableConfig() const { return m_consumableConfig; }  // what the item does, or null

  static std::int32_t CompareTo(const ItemSelectorCard& lhs, const ItemSelectorCard& rhs) {
    return lhs.m_sortIndex - rhs.m_sortIndex;
  }
  // Returns the item's effect, such as "5m" or "12%".
  static std::string GetConsumableValue(const ConsumableConfigData& config);

 private:
  void OnTapped(engine::SceneObject*);
  void OpenHint();
  void FindMore(const engine::Value&);

  const ::Item* m_item = nullptr;
  const ConsumableConfigData* m_consumableConfig = nullptr;
  std::int32_t m_sortIndex = 0;
  bool m_selected = false;
  engine::Ref<ItemSelectorPopup> m_parent;
  engine::Ref<CostButton> m_costButton;
  engine::Ref<toolkit::Sprite> SelectionIndicator, Background;
  engine::Ref<ItemHintOverlay> itemHintOverlay;
  // State as last drawn.
  std::int32_t m_shownCount = -1;
  bool m_isShownEnabled = false;
};
