/*
 * Fills a card with an offer, keeps its timer running and carries out the purchase. Initialize
 * draws content and price, then listens to the tick, except for daily deals, until the offer
 * expires. DoBuy sends the request, and its answer goes to OnBought or OnRefused, which work
 * without the card because it may have been destroyed in the meantime. The owner learns the
 * results through onPurchaseComplete and onOfferExpired.
 */
#include "client/store/cards/OfferStoreCardController.h"

#include <algorithm>

#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/fx/FloatingTextManager.h"
#include "client/kernel/WylLogger.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/store/iap/Item.h"
#include "client/sdk/store/Offer.h"
#include "client/sdk/store/OffersManager.h"
#include "client/session/goods/ClientRedeemerUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/store/cards/IAPStoreCardController.h"
#include "client/store/FullScreenBlockingSpinner.h"
#include "client/store/GachaModal.h"
#include "client/store/OfferItemModalWindow.h"
#include "client/store/OffersManager.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/SetIfChanged.h"

REGISTER_CLASS(OfferStoreCardController, engine::Component);

using ReactiveViewLayer::Dispatcher;

static WylCommon::WylLogger& OfferCardLog() {
  static WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<OfferStoreCardController>();
  return log;
}

void OfferStoreCardController::Initialize(const Offer& newOffer, StoreCardBase& storeCard, bool loadBGByVisiblity,
                                          bool isDailyDeal) {
  offer = newOffer;
  ID = offer->OfferName;
  StoreCard = &storeCard;
  // Has to be set before ShowContent, which reads it to decide whether to load the picture now.
  m_loadBGByVisiblity = loadBGByVisiblity;
  ShowContent();
  ShowPrice();
  StoreCard->SetCardClickCallback({this, &OfferStoreCardController::OnClickCard});
  StoreCard->SetCTAClickCallback({this, &OfferStoreCardController::DoBuy});
  // The controller can be given another offer, so an earlier subscription is dropped first;
  // otherwise the card would tick twice, or a daily deal would keep the timer of the offer before
  // it.
  StopListening();
  if (isDailyDeal) return;
  Listen(NoxTimeManager::Instance().OnHuxTick, &OfferStoreCardController::Tick);
  // Shows the time without waiting for the next tick. An offer that has already expired calls
  // onOfferExpired from here, so the owner has to set that callback before Initialize.
  Tick();
}

// ---- Content

void OfferStoreCardController::ShowContent() {
  StoreCard->SetTitle(offer->OfferTitle);
  StoreCard->SetSubtitle(offer->OfferTitleSub);
  StoreCard->SetDescription(offer->OfferDesc);
  StoreCard->SetRewards(ClientRedeemerUtils::ToDisplayableList(ClientRedeemerUtils::ToRedeemerItems(
      RedeemerObject::Flatten(ClientRedeemerUtils::ToRedeemerObjects(offer->OfferedItems())))));
  StoreCard->SetDiscount(offer->GetPercentOff().value_or(""));
  if (offer->GetMaxTotalBuys() > 1) {
    // The tighter limit counts: with 2 purchases left in this activation and 5 in total, the card
    // says 2. Both 1 and 0 use the singular text.
    const int purchasesLeft = std::min(offer->GetPurchasesLeftForThisActivation(), offer->GetTotalPurchasesLeft());
    StoreCard->SetPurchasesLeft(Hux::Localizer::Substitute(
        purchasesLeft < 2 ? "ID_NUM_PURCHASES_LEFT_SINGULAR" : "ID_NUM_PURCHASES_LEFT_PLURAL", "num", purchasesLeft));
  }
  // The path is kept even if the picture isn't loaded yet, because SetIsVisible needs it later.
  m_deferredBGPath = GetBackgroundPath(*offer, StoreCard->style());
  if (!m_loadBGByVisiblity && !m_deferredBGPath.empty()) StoreCard->SetBackgroundS3(m_deferredBGPath);
}

std::string OfferStoreCardController::GetBackgroundPath(const Hux::Zentro::Offer& offer,
                                                        StoreCardBase::Style cardStyle) {
  // The second image is for offers to "All" when the player is not Tehlani. On a large card such a
  // player gets BannerPath2, while an offer for a single faction uses BannerPath for everyone.
  const bool usesFirstImage = offer.Faction != "All" || LocalPlayerUtils::IsTehlani();
  if (cardStyle == StoreCardBase::Style::Large) return usesFirstImage ? offer.BannerPath() : offer.BannerPath2();
  return usesFirstImage ? offer.SmallImgPath() : offer.SmallImgPath2();
}

void OfferStoreCardController::ShowPrice() {
  if (const auto product = offer->IAPCost()) {
    const std::string slashedCost = offer->OnSale() ? product->GetSlashedCost().value_or("") : "";
    // A sale needs both prices. If either text is missing, the button is hidden rather than shown
    // with a blank price.
    if (product->localizedCost.empty() || (offer->OnSale() && slashedCost.empty())) {
      return HidePrice(offer->OnSale() ? "OnSale IAP" : "Non-Sale IAP");
    }
    // `localizedCost` is what the player pays; the slashed price is only shown next to it.
    if (offer->OnSale()) return StoreCard->SetCostString(slashedCost, product->localizedCost);
    return StoreCard->SetCostString(product->localizedCost);
  }
  const auto costs = offer->Cost();
  // For goods, DirectCost holds the price before the sale and Cost() the one to pay, so a sale
  // without a DirectCost can't be displayed.
  if (costs.empty() || (offer->OnSale() && offer->DirectCost.empty())) {
    return HidePrice(offer->IsDirectOffer() ? "Direct" : "IAP");
  }
  if (offer->OnSale()) {
    StoreCard->SetCost(offer->DirectCost.front(), costs.front());
  } else {
    StoreCard->SetCost(costs.front());
  }
}

void OfferStoreCardController::HidePrice(std::string_view kind) {
  OfferCardLog().Error("{0} Offer is missing cost information. Hiding CTA Button.{1}", kind,
                       kind == "IAP" ? " OfferName=" + ID : "");
  StoreCard->HideCtaButton();
}

void OfferStoreCardController::Tick() {
  if (!StoreCard) return;
  const int saleSecondsLeft = offer->OnSale() ? offer->SaleSecondsRemaining() : 0;
  // The end of the sale comes before the end of the offer: with 600 seconds of sale and 7200 of
  // the offer left, the timer starts from 600 and moves to the offer's time when the sale is over.
  const int secondsLeft = saleSecondsLeft > 0 ? saleSecondsLeft : offer->SecondsRemaining();
  StoreCard->SetTimer(secondsLeft > 0 ? TimeUtils::CombatFormatSeconds(secondsLeft) : "");
  // An offer on sale isn't reported as expired, whatever HasExpired says.
  if (offer->OnSale() || !offer->HasExpired()) return;
  // Stops before the callback, so that the expiry is reported once and the owner is free to reuse
  // this controller inside it.
  StopListening();
  if (onOfferExpired) onOfferExpired(offer, StoreCard.Get());
}

void OfferStoreCardController::SetIsVisible(bool isVisible) {
  // Nothing happens if the visibility stays the same. As it starts out false, a first call with
  // false has no effect.
  if (!engine::SetIfChanged(m_isVisible, isVisible) || !m_loadBGByVisiblity || m_deferredBGPath.empty()) return;
  if (isVisible) {
    StoreCard->SetBackgroundS3(m_deferredBGPath);
  } else {
    StoreCard->ClearBackground();
  }
}

void OfferStoreCardController::OnClickCard() { OfferItemModalWindow::Open(offer, *this, /*useFinder=*/false); }

// ---- Buying

bool OfferStoreCardController::CanAffordCosts() const { return OffersManager::CanAffordOffer(*offer); }

void OfferStoreCardController::DoBuy() {
  const auto* hub = Hux::Zentro::Hub::Instance();
  auto* offers = Hux::Zentro::Hub::Find<Hux::Zentro::OffersManager>();
  const bool isForMoney = offer->IAPCost() != nullptr;
  // The pending purchase is tied to a session, so one that never got its answer in session 3
  // doesn't block the button in session 4. An empty value equals no session.
  if (!offers || m_purchaseSession == hub->Session() || (isForMoney && IAPStoreCardController::IsPaymentOpen())) return;
  // Reported to the owner like a failed purchase, though no request was sent.
  if (!CanAffordCosts()) return NotifyPurchaseComplete(false);
  if (offer->Purchased()) return FloatingTextManager::SpawnTextUI("DEBUG: This offer is already purchased.");
  AudioSpend::Play();
  Dispatcher::Dispatch(FullScreenBlockingSpinnerBegin{});
  // Set before AcceptOffer, so that it can't overwrite the reset in the answer.
  m_purchaseSession = hub->Session();
  offers->AcceptOffer(
      ID, offer->OnSale(),
      [card = engine::Ref(this), isForMoney](const std::string& error, const Rewards& rewards) {
        // Reset after success and failure alike, so the card can buy again.
        if (card) card->m_purchaseSession = {};
        // For real money, this only begins the purchase. The OffersManager tells the player how it ended.
        if (isForMoney && error.empty()) return;
        Dispatcher::Dispatch(FullScreenBlockingSpinnerEnd{});
        if (error.empty()) {
          OnBought(card, rewards);
        } else {
          OnRefused(card, error);
        }
      },
      /*translateNSF=*/true);
}

// The card may be gone, because the store may have rebuilt its cards.
void OfferStoreCardController::OnBought(const engine::Ref<OfferStoreCardController>& card, const Rewards& rewards) {
  if (!rewards.empty()) GachaModal::ShowRewards(rewards, "ID_OFFER_REWARDS", {});
  // The owner is told after the offers have been fetched, so that it can redraw from the new
  // purchase counts. The result of the fetch is ignored: the purchase itself has succeeded.
  Hux::Zentro::Hub::Find<Hux::Zentro::OffersManager>()->Fetch([card](bool) {
    if (card) card->NotifyPurchaseComplete(true);
  });
}

void OfferStoreCardController::OnRefused(const engine::Ref<OfferStoreCardController>& card, const std::string& error) {
  OfferCardLog().Error(error);
  if (card) card->NotifyPurchaseComplete(false);
}

void OfferStoreCardController::NotifyPurchaseComplete(bool success) {
  if (onPurchaseComplete) onPurchaseComplete(offer, success);
}
