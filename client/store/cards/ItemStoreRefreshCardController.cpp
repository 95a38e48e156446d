/*
 * Shows the countdown of a store and replaces its goods, either for hard currency on a tap or
 * without payment once they have expired. Both ways hand the new store to `refreshCb`; calling
 * Initialize with that store starts the next countdown.
 */
#include "client/store/cards/ItemStoreRefreshCardController.h"

#include "client/core/runtime/Time.h"
#include "client/fx/AudioClick.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/store/StoreWindow.h"

REGISTER_CLASS(ItemStoreRefreshCardController, engine::Component);

void ItemStoreRefreshCardController::Initialize(StoreCardBase& storeCard, const StoreDataPtr& store,
                                                const StoreManager::OnStore& refreshed) {
  // Runs once, since a second Listen would tick the card twice.
  if (!StoreCard) {
    StoreCard = &storeCard;
    ID = "refresh";
    storeCard.SetCTAClickCallback({this, &ItemStoreRefreshCardController::OnRefreshClicked});
    storeCard.SetTitle("ID_UI_STORE_REFRESH");
    Listen(NoxTimeManager::Instance().OnHuxTick, &ItemStoreRefreshCardController::Tick);
  }
  // The second tap of a double tap must not replace goods that the player has not seen yet.
  if (storeData && storeData->uid != store->uid) m_pause.Begin();
  storeData = store;
  refreshCb = refreshed;
  UpdateState();
  // Comes last because it may fetch at once and needs both `storeData` and `refreshCb`.
  Tick();
}

void ItemStoreRefreshCardController::UpdateState() {
  StoreCard->SetCost(StyleGuide::HC_ICON_PATH(), StyleGuide::FormatInt(storeData->refreshCost),
                     LocalPlayerUtils::CanAffordHardCurrency(storeData->refreshCost));
}

void ItemStoreRefreshCardController::OnRefreshClicked() {
  if (m_pause.IsActive()) return;
  if (!LocalPlayerUtils::CanAffordHardCurrency(storeData->refreshCost)) {
    AudioError::Play();
    return StoreWindow::PanToCurrency();
  }
  auto* stores = Hux::Zentro::Hub::Find<StoreManager>();
  if (!stores || m_transactionActive) return;
  AudioSpend::Play();
  m_transactionActive = true;
  stores->BuyRefresh(storeData->storeId, {this, &ItemStoreRefreshCardController::OnRefreshed});
}

void ItemStoreRefreshCardController::OnRefreshed(const StoreDataPtr& store) {
  m_transactionActive = false;
  // Null means that the refresh failed; the old goods then stay.
  if (store) refreshCb(store);
}

void ItemStoreRefreshCardController::Tick() {
  const int now = Hux::Time::Now();
  // The extra second keeps the countdown above zero until the expiry has passed. With an expiry at
  // 1000, the card shows 1 second at 1000 and asks for new goods at 1001.
  const std::int64_t secondsLeft = storeData->expireTimestamp - now + 1;
  if (secondsLeft >= 1) return StoreCard->SetSubtitle(TimeUtils::ShortFormatDuration(secondsLeft));
  // No fetch while a paid refresh is under way. After a try at 1001, the next one can start at
  // 1031.
  if (m_transactionActive || now < m_nextTry) return;
  m_nextTry = now + kSecondsBetweenTries;
  if (auto* stores = Hux::Zentro::Hub::Find<StoreManager>()) stores->GetStoreData(storeData->storeId, refreshCb);
}
