#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <vector>

#include "client/store/cards/StoreCardController.h"
#include "client/store/StoreManager.h"

struct DisplayableGood;

// Sells one item of a store for goods of the game. Tapping the card opens a description of the good, with its price.
class ItemStoreCardController : public StoreCardController {
 public:
  // Returns false and logs an error if the item has no price or gives nothing. Cards can only sell some types of goods;
  // for others, the card has no picture and cannot be tapped.
  bool Initialize(const StoreDataPtr& store, std::size_t index, StoreCardBase& storeCard);
  void UpdateState();  // call when the player's goods or buffs may have changed

  const StoreItem& Item() const { return *item; }

 private:
  bool HasBuff() const;
  bool IsStillOffered() const { return item->storeItemId == m_offeredItemId; }
  void ShowState();
  void OnItemSelected();
  void OnItemModalBuyClick(const engine::Value& data);
  void OnBuyClicked();
  void OnBuyItem(bool wantsBuyThrough);
  void OnHCBuythrough();
  static void OnBought(const engine::Ref<ItemStoreCardController>& card,
                       const std::vector<Hux::Zentro::RedeemerItem>* rewards);
  void ShowMissingGood(const std::string& goodId);

  std::shared_ptr<const StoreItem> item;
  std::string storeId, m_costIcon;
  std::string m_offeredItemId;  // item whose description the player has opened; the card may show another one by now
  const DisplayableGood* itemDisplayableGood = nullptr;  // null if cards can't sell its type
  bool m_canApplySpends = false, m_hasBuff = false;
  bool m_transactionActive = false;
  Hux::WindowInfoPtr m_popupInfo;  // window with the description of the good
};
