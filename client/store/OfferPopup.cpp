/*
 * Shows one offer on a large store card and closes when its purchase has ended. Open packs the
 * offer and a location, and SetupWindow reads them to build the card, whose buttons lead back into
 * this class. The card's controller does the buying and reports to OnPurchased, while a successful
 * payment with real money also arrives as an event.
 */
#include "client/store/OfferPopup.h"

#include "client/fx/AudioClick.h"
#include "client/region/RegionActions.h"
#include "client/sdk/store/PaymentsListener.h"
#include "client/store/cards/OfferStoreCardController.h"
#include "client/store/OffersManager.h"
#include "client/store/StoreWindow.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Log.h"

REGISTER_CLASS(OfferPopup, NoxModal);

Hux::WindowInfoPtr OfferPopup::Open(const Offer& offer, const std::string& location) {
  return Show<OfferPopup>(InitInfo{offer, location});
}

bool OfferPopup::IsOpen() { return Hux::WindowManager::Instance()->IsInStack(QueltWindowLayer::Modal(), kName); }

void OfferPopup::SetupWindow() {
  if (const auto* info = FindInitData<InitInfo>()) {
    location_ = info->location;
    if (info->offerData) {
      AddCard(info->offerData);
    } else {
      engine::log::Error("OfferPopup > SetupWindow > offerData is missing.");
    }
  }
  auto* events = OffersManager::PaymentEvents();
  if (events) Listen(events->OfferPurchaseSuceeded, &OfferPopup::OnIAPSucceeded);
  NoxModal::SetupWindow();
}

// A tap that was meant for what the popup has just covered must not buy the offer.
void OfferPopup::OnIntroTransitionComplete() {
  pause_.Begin();
  NoxModal::OnIntroTransitionComplete();
}

void OfferPopup::AddCard(const Offer& offer) {
  StoreCardBase* card = StoreCardBase::CreateCardPrefabInstance(StoreCardBase::Style::Large, *Body);
  // Without a card controller_ stays unset, which is what lets a tap on the background close the
  // popup.
  if (!card) return;
  card->SetCloseButtonCallback(AudioExit::Add({this, &OfferPopup::OnCloseButton}));
  controller_ = card->Owner().Add<OfferStoreCardController>();
  controller_->Initialize(offer, *card, /*loadBGByVisiblity=*/false, /*isDailyDeal=*/false);
  controller_->onPurchaseComplete = {this, &OfferPopup::OnPurchased};
  card->SetCTAClickCallback({this, &OfferPopup::OnBuyClicked});
}

void OfferPopup::TeardownWindow() {
  NoxModal::TeardownWindow();
  // Popups opened by a trigger or a link have an empty location, so their closing is not
  // announced.
  if (location_ == "region") ReactiveViewLayer::Dispatcher::Dispatch(RegionOfferPopupClosed());
}

void OfferPopup::OnBuyClicked() {
  if (!pause_.IsActive()) controller_->DoBuy();
}

void OfferPopup::OnClickBackground(SceneObject*) {
  if (!controller_) CloseWindow();
}

void OfferPopup::OnCloseButton(SceneObject*) { CloseWindow(); }

void OfferPopup::OnPurchased(const Offer& offer, bool success) {
  CloseWindow();
  // Offers for real money count as affordable, so if such a purchase fails the popup just closes
  // and the currency tab stays shut.
  if (!success && !OffersManager::CanAffordOffer(*offer)) StoreWindow::Open(/*debugMode=*/false, StoreTab::Currency);
}

void OfferPopup::OnIAPSucceeded(const std::shared_ptr<const Hux::IAP::Item>&,
                                const std::vector<Hux::Zentro::RedeemerItem>&) {
  OffersManager::RefreshOffers();
  CloseWindow();
}
