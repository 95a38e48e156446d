#pragma once

#include "client/store/StoreManager.h"
#include "client/store/cards/StoreCardController.h"
#include "client/ui/view/Listening.h"

// Says how long a store keeps its goods, and sells new ones at once.
class ItemStoreRefreshCardController : public StoreCardController, public Hux::Listening {
 public:
  // `refreshCb` hears of the store's new goods, whether they were paid for or the old ones' time was over.
  void Initialize(StoreCardBase& storeCard, const StoreDataPtr& store, const StoreManager::OnStore& refreshCb);
  void UpdateState();  // what the player owns may have changed

 private:
  static constexpr int kSecondsBetweenTries = 30;

  void ShowCurrency(const std::string& id);
  void OnRefreshClicked();
  void OnRefreshed(const StoreDataPtr& store);
  void Tick();

  StoreDataPtr storeData;
  StoreManager::OnStore refreshCb;
  bool m_transactionActive = false;
  int m_nextTry = 0;  // to hear of new goods
};
