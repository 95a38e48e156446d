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

// What the player spends items on in an ItemSelectorPopup: it says which ones fit, and what using one does. The popup
// asks in each frame, so answers must be quick.
class BasicISDP {
 public:
  using Cards = std::vector<engine::Ref<ItemSelectorCard>>;  // in their order on the screen

  explicit BasicISDP(engine::Value userData = {}) : userData(std::move(userData)) {}
  virtual ~BasicISDP() = default;

  engine::Value userData;  // what it is about

  // ---- What is seen
  virtual std::string title() const { return {}; }  // the key of a text; empty for a general one
  virtual std::string button() const { return "ID_USE"; }
  // A building whose name and level are seen in place of the title.
  virtual std::shared_ptr<BuildingData> HeaderBuilding() const { return nullptr; }
  virtual HUDCurrencyFlags CurrencyFlags() const { return HUDCurrencyFlags::Minimal; }
  virtual void InitUI(engine::SceneObject& /*parent*/) {}  // before the first cards: its header goes there
  virtual std::string GetPrefabPath() const { return "UI/StackablePopups/ItemSelectorCard"; }
  virtual engine::SceneObject* CreateBuyThroughVisual(engine::SceneObject& /*parent*/) { return nullptr; }

  // ---- In each frame
  virtual void UpdateDataProvider() {}
  virtual bool WantsParentClose() { return m_close; }  // it is done
  virtual bool WantsRefresh() { return false; }      // of all cards
  // True: the button shows `label` as it is.
  virtual bool WantsButtonState(std::string& /*label*/, bool& /*active*/) { return false; }

  // ---- Which items
  virtual bool ShouldIncludeItem(const ConsumableConfigData& config) const = 0;
  virtual bool CanUse(const Item& item) const;  // now: others are greyed
  virtual bool CanMakePurchases(const Item& /*item*/) const { return true; }
  virtual void OnValidItemsCollected(const std::vector<const Item*>& /*validItems*/) {}
  virtual std::int32_t GetAutoSelectIndex(const Cards& /*cards*/) { return -1; }  // -1: the first that can be used
  virtual bool WantsUpdateOfAutoSelectAfterUseButtonTapped(const Cards& /*cards*/) { return false; }
  std::int32_t autoSelected = -1;  // what GetAutoSelectIndex said when the popup asked last
  virtual void OnCardSelected(const Item& /*item*/) {}

  // ---- Using one
  // `needsBuy`: with premium currency that he has. Where this or OnBuyThrough throws, as refused commands do, the popup
  // shows what is true now.
  virtual void OnSelected(const Item& item, bool needsBuy) = 0;
  virtual void OnUseItem(const Item& /*item*/) {}  // it was used, or everything was finished at once
  virtual bool EnterWaitState() { return false; }  // nothing can be touched from now on until it is done
  virtual bool WantsDeferredStoreGotoWhenInsufficient() const { return false; }
  virtual bool IgnoreStoreGoto() const { return false; }  // with the one above: no store opens for who lacks currency

  // ---- Finishing all of it at once, for premium currency
  virtual std::int32_t GetBuyThroughCost() { return 0; }
  virtual void OnBuyThrough() {}
  virtual bool IncludeBuyThroughIfBuyable() const { return true; }

  virtual void OnBackClicked() {}
  virtual void Teardown() {}  // the popup goes: nobody is called back from here on

 protected:
  bool m_close = false;  // an item was used, and that is enough
};
