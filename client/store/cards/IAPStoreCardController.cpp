#include "client/store/cards/IAPStoreCardController.h"

#include "client/sdk/hub/Hub.h"
#include "client/sdk/store/iap/Item.h"
#include "client/sdk/store/PaymentsManager.h"
#include "client/session/goods/ClientRedeemerUtils.h"
#include "client/store/FullScreenBlockingSpinner.h"
#include "client/store/OfferItemModalWindow.h"
#include "client/ui/view/Dispatcher.h"

REGISTER_CLASS(IAPStoreCardController, engine::Component);

void IAPStoreCardController::Initialize(const Item& iapItem, StoreCardBase& cardItem) {
  ID = iapItem->productId;
  item = iapItem;
  StoreCard = &cardItem;
  StoreCard->SetCTAClickCallback({this, &IAPStoreCardController::OnBuyClicked});
  if (!item->redeemers.empty()) StoreCard->SetCardClickCallback({this, &IAPStoreCardController::OnClickCard});
  StoreCard->SetTitle(item->localizedTitle);
  StoreCard->SetDiscount(item->GetPercentOff().value_or(""));
  if (!item->image.empty()) StoreCard->SetBackgroundS3(item->image);
  UpdateState();
}

void IAPStoreCardController::UpdateState() {
  const auto slashedCost = item->GetSlashedCost();
  if (slashedCost) {
    StoreCard->SetCostString(*slashedCost, item->localizedCost);
  } else {
    StoreCard->SetCostString(item->localizedCost);
  }
  StoreCard->SetReward("hc", item->value);
}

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

// Lists the pearls and the other contents.
void IAPStoreCardController::OnClickCard() {
  auto contents = item->redeemers;
  contents.insert(contents.begin(), Hux::Zentro::RedeemerItem("res", "hc", item->value));
  OfferItemModalWindow::Open(item->localizedTitle, ClientRedeemerUtils::ToRedeemerObjects(contents), false);
}
