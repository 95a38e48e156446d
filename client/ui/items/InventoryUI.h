#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "client/ui/items/DisplayableItem.h"
#include "client/ui/view/Listening.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/sprites/Sprite.h"

// A panel that can be shown and hidden, with a card for each item that the player owns.
class InventoryUI : public engine::Component, public Hux::Listening {
 public:
  static InventoryUI* Instance();  // the latest panel, or null

  void ToggleInventory();

  static void describe(auto& type) {
    Fields<&InventoryUI::HeaderText, &InventoryUI::InventoryCardPrefab, &InventoryUI::InventoryCardContainer,
           &InventoryUI::InventoryContainer, &InventoryUI::Background>(type);
    type.method("ToggleInventory", &InventoryUI::ToggleInventory);
  }

 protected:
  void OnCreate() override;
  void OnDestroy() override { StopListening(); }

 private:
  void InitCards();
  void AddCard(std::string_view id);
  void OnInventoryChange(std::string_view item, std::int32_t count);
  void OnInventoryMaxChange();
  engine::Routine QueueMultiChangeCor();
  void RefreshCards();

  engine::Ref<toolkit::Label> HeaderText;
  engine::Held<engine::SceneObject> InventoryCardPrefab;
  engine::Ref<engine::SceneObject> InventoryCardContainer, InventoryContainer;
  engine::Ref<toolkit::Sprite> Background;
  engine::Ref<toolkit::Grid> m_cardGrid;
  std::vector<engine::Ref<DisplayableItem>> m_cards;  // new ones come last
};
