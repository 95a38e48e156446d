#pragma once

#include "client/store/StoreManager.h"
#include "client/store/cards/StoreCardController.h"

struct DisplayableGood;

// Sells one item of a store, for goods of the game. A tap explains the good, and says what it costs.
class ItemStoreCardController : public StoreCardController {
 public:
  // False, and a log line, for an item that gives nothing which could be shown.
  bool Initialize(const StoreDataPtr& store, std::size_t index, StoreCardBase& storeCard);
  void UpdateState();  // what the player owns, or his buffs, may have changed

  const StoreItem& Item() const { return *item; }

 private:
  bool HasBuff() const;
  void ShowState();
  void OnItemSelected();
  void OnItemModalBuyClick(const engine::Value& data);
  void OnBuyClicked();
  void OnBuyItem(bool wantsBuyThrough);
  void OnHCBuythrough() { OnBuyItem(true); }
  static void OnBought(const engine::Ref<ItemStoreCardController>& card,
                       const std::vector<Hux::Zentro::RedeemerItem>* rewards);
  void TellWhatIsMissing(const std::string& goodId);

  std::shared_ptr<const StoreItem> item;
  std::string storeId, m_costIcon;
  const DisplayableGood* itemDisplayableGood = nullptr;
  bool m_canApplySpends = false, m_hasBuff = false;
  bool m_transactionActive = false;
  Hux::WindowInfoPtr m_popupInfo;  // explains the good
};
