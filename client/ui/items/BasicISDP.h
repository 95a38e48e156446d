#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/ui/hud/HUDFlags.h"
#include "engine/core/Value.h"
#include "engine/scene/SceneObject.h"

struct BuildingData;
struct ConsumableConfigData;
struct Item;
class ItemSelectorCard;

// A purpose for which the player uses items in an ItemSelectorPopup: decides which items fit, and what using one does.
// The popup calls it every frame, so its functions must be fast.
class BasicISDP {
 public:
  using Cards = std::vector<engine::Ref<ItemSelectorCard>>;  // in their order on the screen

  explicit BasicISDP(engine::Value userData = {}) : userData(std::move(userData)) {}
  virtual ~BasicISDP() = default;

  engine::Value userData;  // what the items are used on, such as the id of a base

  // ---- Appearance
  virtual std::string title() const { return {}; }  // a text id; empty: a general title
  virtual std::string button() const { return "ID_USE"; }
  // A building whose name and level replace the title.
  virtual std::shared_ptr<BuildingData> HeaderBuilding() const { return nullptr; }
  virtual HUDCurrencyFlags CurrencyFlags() const { return HUDCurrencyFlags::Minimal; }
  virtual void InitUI(engine::SceneObject& /*parent*/) {}  // called before the first cards are created, to add a header
  virtual std::string GetPrefabPath() const { return "UI/StackablePopups/ItemSelectorCard"; }
  virtual engine::SceneObject* CreateBuyThroughVisual(engine::SceneObject& /*parent*/) { return nullptr; }

  // ---- In each frame
  virtual void UpdateDataProvider() {}
  virtual bool WantsParentClose() { return m_close; }  // true: closes the popup
  virtual bool WantsRefresh() { return false; }        // true: refreshes all cards
  // To change the button, sets its text and whether it looks enabled, and returns true.
  virtual bool WantsButtonState(std::string& /*label*/, bool& /*active*/) { return false; }

  // ---- Choice of items
  virtual bool ShouldIncludeItem(const ConsumableConfigData& config) const = 0;
  virtual bool CanUse(const Item& item) const;  // false: the item is grayed out
  virtual bool CanMakePurchases(const Item& /*item*/) const { return true; }
  virtual void OnValidItemsCollected(const std::vector<const Item*>& /*validItems*/) {}
  // Returns the index of the card to select automatically; -1: the first whose item can be used.
  virtual std::int32_t GetAutoSelectIndex(const Cards& /*cards*/) { return -1; }
  virtual bool WantsUpdateOfAutoSelectAfterUseButtonTapped(const Cards& /*cards*/) { return false; }
  std::int32_t autoSelected = -1;  // last result of GetAutoSelectIndex
  virtual void OnCardSelected(const Item& /*item*/) {}

  // ---- Using an item
  // `needsBuy`: the item is bought with premium currency, of which the player has enough. If this or OnBuyThrough
  // throws, as rejected commands do, nothing counts as used, and the popup stays open.
  virtual void OnSelected(const Item& item, bool needsBuy) = 0;
  // Called after an item was used, or everything was finished immediately.
  virtual void OnUseItem(const Item& /*item*/) {}
  virtual bool EnterWaitState() { return false; }  // true: blocks input until the popup closes or a time limit ends
  // If both return true, the store does not open when the player lacks premium currency.
  virtual bool WantsDeferredStoreGotoWhenInsufficient() const { return false; }
  virtual bool IgnoreStoreGoto() const { return false; }

  // ---- Finishing everything immediately for premium currency
  virtual std::int32_t GetBuyThroughCost() { return 0; }
  virtual void OnBuyThrough() {}
  virtual bool IncludeBuyThroughIfBuyable() const { return true; }

  virtual void OnBackClicked() {}
  virtual void Teardown() {}  // called when the popup closes: stop listening, and drop all callbacks

 protected:
  bool m_close = false;  // set this to close the popup after an item was used
};
