/*
 * Puts an item that costs real money on a store card and starts its purchase when the button is
 * tapped. The price is shown as ready-made localized text, and the outcome of the payment does not
 * come back to the card.
 */
#include "client/store/cards/IAPStoreCardController.h"

#include "client/sdk/hub/Hub.h"
#include "client/sdk/store/iap/Item.h"
#include "client/sdk/store/PaymentsManager.h"
#include "client/store/FullScreenBlockingSpinner.h"
#include "client/ui/view/Dispatcher.h"

REGISTER_CLASS(IAPStoreCardController, engine::Component);

void IAPStoreCardController::Initialize(const Item& iapItem, StoreCardBase& cardItem) {
  ID = iapItem->productId;
  item = iapItem;
  StoreCard = &cardItem;
  StoreCard->SetCTAClickCallback({this, &IAPStoreCardController::OnBuyClicked});
  StoreCard->SetTitle(item->localizedTitle);
  if (!item->image.empty()) StoreCard->SetBackgroundS3(item->image);
  UpdateState();
}

void IAPStoreCardController::UpdateState() {
  StoreCard->SetCostString(item->localizedCost);
  StoreCard->SetReward("hc", item->value);
}

// Also false when there is no PaymentsManager, so OnBuyClicked checks for that case on its own.
bool IAPStoreCardController::IsPaymentOpen() {
  const auto* payments = Hux::Zentro::Hub::Find<Hux::Zentro::PaymentsManager>();
  return payments && payments->IsPurchasing();
}

void IAPStoreCardController::OnBuyClicked() {
  auto* payments = Hux::Zentro::Hub::Find<Hux::Zentro::PaymentsManager>();
  if (!payments || IsPaymentOpen()) return;
  ReactiveViewLayer::Dispatcher::Dispatch(FullScreenBlockingSpinnerBegin{});
  payments->PurchaseOffer(item);
}
