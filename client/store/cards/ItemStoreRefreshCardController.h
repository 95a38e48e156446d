#pragma once

#include "client/store/cards/StoreCardController.h"
#include "client/store/StoreManager.h"
#include "client/ui/kit/TapPause.h"
#include "client/ui/view/Listening.h"

// Shows how long a store keeps its goods, and sells new ones immediately.
class ItemStoreRefreshCardController : public StoreCardController, public Hux::Listening {
 public:
  // `refreshCb` receives the store with its new goods, whether the player paid for them or the old ones expired.
  void Initialize(StoreCardBase& storeCard, const StoreDataPtr& store, const StoreManager::OnStore& refreshCb);
  void UpdateState();  // call when the player's goods may have changed

 private:
  static constexpr int kSecondsBetweenTries = 30;

  void OnRefreshClicked();
  void OnRefreshed(const StoreDataPtr& store);
  void Tick();

  StoreDataPtr storeData;
  StoreManager::OnStore refreshCb;
  bool m_transactionActive = false;
  int m_nextTry = 0;  // time of the next attempt to fetch new goods
  TapPause m_pause;
};
