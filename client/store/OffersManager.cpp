/*
 * Connects the offers service, the payment events and the window stack; Init registers the
 * handlers that drive most of the work. A location or trigger yields an offer, DisplayPopupOffer
 * loads its picture and queues it, and SpawnOfferPopup checks it once more before it opens.
 * Payment events end the spinner and show rewards or an error, at once while the listener is
 * enabled, otherwise later from what the payment prefs still hold. The state is static and
 * outlives a session, so a disconnect has to reset the flag for a queued popup.
 */
#include "client/store/OffersManager.h"

#include "client/army/commanders/KeyArtManager.h"
#include "client/progression/tours/TourManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/BaseManager.h"
#include "client/region/data/BuildingData.h"
#include "client/rules/data/BuildingRows.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/store/iap/Item.h"
#include "client/sdk/store/OffersManager.h"
#include "client/sdk/store/PaymentsManager.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/goods/ClientRedeemerUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/LoginListener.h"
#include "client/store/cards/OfferStoreCardController.h"
#include "client/store/FullScreenBlockingSpinner.h"
#include "client/store/GachaModal.h"
#include "client/store/OfferPopup.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

using OfferService = Hux::Zentro::OffersManager;

static bool AreOffersEnabled() {
  return FeatureBlockerManager::Instance().IsElementEnabled(GameElement::OFFERS) &&
         FeatureKillManager::IsFeatureActive(FeatureKillManager::OFFERS);
}

// Adds the handler unless it is already registered.
template <class Event, class Handler>
static void AddHandlerIfMissing(Event& event, Handler handler) {
  // ListenToPayments runs from both Init and EnableOffersListener, so the same handler comes here
  // repeatedly. Removing it before adding it keeps it at one call per event.
  event -= handler;
  event += handler;
}

// May run again in the same session: the handlers are not doubled, but ended purchases are looked
// up each time.
void OffersManager::Init() {
  const auto* hub = Hux::Zentro::Hub::Instance();
  if (!hub || !hub->OffersManager) return;
  auto* windows = Hux::WindowManager::Instance();
  AddHandlerIfMissing(hub->OffersManager->OnOffersUpdated, &OffersManager::OnOffersUpdated);
  AddHandlerIfMissing(windows->WindowCloseNotification, &OffersManager::OnWindowClosed);
  AddHandlerIfMissing(windows->StackChangeNotification, &OffersManager::OnWindowStackChanged);
  AddHandlerIfMissing(LoginListener::Instance()->onDisconnected, &OffersManager::OnDisconnected);
  if (auto* bases = hub->GetManager<BaseManager>()) {
    AddHandlerIfMissing(bases->onBuildingFinalized, &OffersManager::OnBuildingFinalized);
  }
  ListenToPayments();
  ReportEndedPurchases();
}

// ---- Results of purchases

Hux::Zentro::EventedPaymentsListener* OffersManager::PaymentEvents() {
  const auto* payments = Hux::Zentro::Hub::Find<Hux::Zentro::PaymentsManager>();
  // The cast also gives null if the configured listener is of another kind, so callers must check
  // the result even when payments exist.
  return payments ? dynamic_cast<Hux::Zentro::EventedPaymentsListener*>(payments->Config().Listener.get()) : nullptr;
}

void OffersManager::ListenToPayments() {
  auto* events = PaymentEvents();
  if (!events) return;
  AddHandlerIfMissing(events->OffersFetched, &OffersManager::OnIAPOffersFetched);
  AddHandlerIfMissing(events->OfferPurchaseFailed, &OffersManager::OnIAPFailed);
  AddHandlerIfMissing(events->OfferPurchaseSuceeded, &OffersManager::OnIAPSucceeded);
  AddHandlerIfMissing(events->OfferPurchaseCanceled, &OffersManager::EndSpinner);
  AddHandlerIfMissing(events->OfferPurchaseTimeout, &OffersManager::OnIAPTimeout);
}

void OffersManager::EnableOffersListener(bool isEnabled) {
  ListenToPayments();
  // The handlers stay registered while this is false. The flag only holds back messages, so the
  // spinner still ends and fetched payouts are still counted.
  isListenerEnabled_ = isEnabled;
}

void OffersManager::EndSpinner() { ReactiveViewLayer::Dispatcher::Dispatch(FullScreenBlockingSpinnerEnd()); }

static Hux::Zentro::SavedPaymentPrefs& PaymentPrefs() {
  return Hux::Zentro::Hub::Instance()->PaymentsManager->PaymentPrefs;
}

void OffersManager::OnIAPFailed(const std::string& error, bool duringVerify) {
  engine::log::Error("OnIAPFailed error: {}", error);
  // Comes before the check of the flag, because the spinner must not stay on screen while messages
  // are held back.
  EndSpinner();
  if (isListenerEnabled_) ShowFailure(duringVerify ? "ID_IAP_FAIL_CONTACT_CS" : "ID_IAP_FAIL_GENERIC");
}

// Only logs the timeout and keeps the spinner, because the result of the purchase is still to come.
void OffersManager::OnIAPTimeout(const std::string& error) { engine::log::Error("OnIAPTimeout error: {}", error); }

void OffersManager::ShowFailure(const std::string& text) {
  GenericModal::Open({.title = "ID_IAP_TITLE", .msg = text});
  // The player has now been told, so the saved error is removed. Otherwise ReportEndedPurchases
  // would show it again.
  if (!PaymentPrefs().HasPendingError()) return;
  PaymentPrefs().SetPendingError("");
  PaymentPrefs().Save();
}

void OffersManager::OnIAPSucceeded(const std::shared_ptr<const Hux::IAP::Item>& item, const Rewards& rewards) {
  EndSpinner();
  // The rewards are shown only if this payout is the one saved as pending. For any other payout
  // the saved value stays as it is.
  if (isListenerEnabled_ && PaymentPrefs().GetPendingReward() == item->payoutId) ShowRewards(rewards);
}

void OffersManager::ShowRewards(const Rewards& rewards) {
  const Rewards shownRewards = ClientRedeemerUtils::ToDisplayableList(rewards);
  if (!shownRewards.empty()) ShowOfferRewards(shownRewards);
  // Cleared even if none of the rewards can be displayed. Otherwise the same payout would come up
  // again whenever payouts are fetched.
  PaymentPrefs().SetPendingReward(nullptr);
  PaymentPrefs().Save();
}

static bool retryLoginOffer = false;  // true: no offer could be shown at login, maybe because payouts were missing

void OffersManager::OnIAPOffersFetched() {
  // Counted before the flag is checked, because Refresh waits for this number to change even while
  // the listener is disabled.
  ++payoutFetches_;
  if (!isListenerEnabled_) return;
  ReportEndedPurchases();
  // This call may set retryLoginOffer again if there is still no offer. Clearing the flag
  // afterwards limits the login offer to one retry.
  if (retryLoginOffer) MaybeShowOfferForLocation("login");
  retryLoginOffer = false;
}

// Tells the player the results of purchases that ended while no message could be shown, such as during a battle or
// right before the game closed.
void OffersManager::ReportEndedPurchases() {
  auto* payments = Hux::Zentro::Hub::Find<Hux::Zentro::PaymentsManager>();
  if (!payments) return;
  // The error and the payout are both read before anything is shown, because ShowFailure and
  // ShowRewards clear the prefs they come from.
  const bool hasFailed = !payments->PaymentPrefs.GetPendingError().value_or("").empty();
  // If no payout is found, the pending reward stays saved, and the next fetch of payouts tries
  // again while the listener is enabled.
  const auto payout = payments->GetPayoutItem(payments->PaymentPrefs.GetPendingReward());
  if (hasFailed) ShowFailure("ID_IAP_FAIL_CONTACT_CS");
  if (payout) {
    Rewards rewards = payout->redeemers;
    // The currency of a payout is not shown from its redeemers but added as one more entry: a
    // value of 500 with a bonus of 50 gives a single entry of 550.
    const std::int32_t pearls = payout->value + payout->bonusCurrency;
    if (pearls > 0) rewards.emplace_back("res", "hc", pearls);
    ShowRewards(rewards);
  }
  if (hasFailed || payout) Hux::Zentro::Hub::Find<OfferService>()->Fetch();
}

void OffersManager::RefreshOffers(const Hux::Action<>& callback) { Hux::Coroutines::Run(Refresh(callback)); }

engine::Routine OffersManager::Refresh(Hux::Action<> callback) {
  constexpr float kTimeoutSeconds = 10;  // needed because the reply is lost if the session ends
  const auto* hub = Hux::Zentro::Hub::Instance();
  // Shared with the reply's callback, which may run after the timeout, when this coroutine and its
  // locals are gone.
  const auto haveOffersArrived = std::make_shared<bool>(false);
  // Read before the requests go out, so that even an immediate reply counts as a change, such as
  // from 3 to 4.
  const int oldFetchCount = payoutFetches_;
  // The callback ignores its argument, so a fetch that reports failure ends the wait as well.
  hub->OffersManager->Fetch([haveOffersArrived](bool) { *haveOffersArrived = true; });
  hub->PaymentsManager->FetchPayouts();
  co_await engine::Until([&] { return *haveOffersArrived && payoutFetches_ != oldFetchCount; }, kTimeoutSeconds);
  if (callback) callback();
}

// ---- For the store

template <class Condition>
static OffersManager::Offers FilterOffers(Condition condition) {
  const auto* service = Hux::Zentro::Hub::Find<OfferService>();
  if (!service || !AreOffersEnabled()) return {};
  OffersManager::Offers offers = service->GetOffers();
  // The test for validity comes first, so the condition is asked only about valid offers.
  std::erase_if(offers, [&](const OffersManager::Offer& offer) { return !offer->IsValid() || !condition(*offer); });
  return offers;
}

static bool IsDailyDeal(const Hux::Zentro::Offer& offer) { return engine::Contains(offer.Tags, "daily_deal"); }

// The two lists split the same valid offers by one tag, so no offer appears in both.
OffersManager::Offers OffersManager::GetStoreOfferList() { return FilterOffers(std::not_fn(IsDailyDeal)); }
OffersManager::Offers OffersManager::GetDailyDealsOfferList() { return FilterOffers(IsDailyDeal); }

bool OffersManager::CanAffordOffer(const Hux::Zentro::Offer& offer) {
  if (!offer.IsDirectOffer()) return true;
  const Rewards cost = offer.Cost();
  // Only the first entry of the cost is compared. A direct offer without any cost counts as not
  // affordable, not as free.
  return !cost.empty() && CanAffordCost(cost.front());
}

bool OffersManager::CanAffordCost(const Hux::Zentro::RedeemerItem& cost) {
  return LocalPlayerUtils::CanAffordCost(ClientRedeemerUtils::ToRedeemerObject(cost));
}

void OffersManager::ShowOfferRewards(const Rewards& rewards, const Hux::Action<bool>& callback) {
  // That is 15 minutes. Popups with offers are queued without a timeout.
  constexpr float kAutoTimeoutSeconds = 900;
  // The queue may call this after ShowOfferRewards has returned, so it holds copies of the rewards
  // and the callback, not references.
  const auto show = [rewards, callback](const engine::Value&, const engine::Action<>& done) {
    GachaModal::ShowRewards(rewards, "ID_OFFER_REWARDS", "", [callback, done] {
      if (callback) callback(true);
      done();
    });
  };
  UISurfaceQueueManager::Instance()->Add(show, /*triggerDelay=*/0, kAutoTimeoutSeconds, {},
                                         UISurfaceQueueManager::TriggerFlags::Immediate);
}

bool OffersManager::IsOfferActive(std::string_view offerId) {
  const auto* service = Hux::Zentro::Hub::Find<OfferService>();
  return service && service->GetOffer(offerId);
}

void OffersManager::ActivateOffer(const std::string& offerId) {
  if (IsOfferActive(offerId)) return;
  if (auto* hub = Hux::Zentro::Hub::Instance()) hub->ApiEndPoint()->Post("/player/offers/activate/" + offerId, {});
}

// ---- Automatic popups

void OffersManager::MaybeShowOfferForLocation(std::string_view location) {
  const auto* service = Hux::Zentro::Hub::Find<OfferService>();
  // The flag covers the time from loading the picture until SpawnOfferPopup runs, and IsOpen the
  // time after that. Together they prevent a second popup for a location.
  if (!service || isPopupQueued_ || OfferPopup::IsOpen()) return;
  const Offers offers = service->GetOffers(location);
  const Offer offer = engine::FindIf(offers, [](const Offer& each) { return each->CanShow(); });
  // Set anew by each call that gets this far, so a call for another location, such as "region",
  // cancels a pending retry for login.
  retryLoginOffer = location == "login" && !offer;
  if (offer) DisplayPopupOffer(offer, std::string(location));
}

void OffersManager::MaybeShowOfferForTrigger(std::string_view trigger) {
  auto* service = Hux::Zentro::Hub::Find<OfferService>();
  if (!service || trigger.empty() || !AreOffersEnabled()) return;
  // Stored before the request, so that OnOffersUpdated finds it however soon the offers arrive.
  // There is room for one trigger: a newer one replaces it.
  pendingTrigger_ = trigger;
  service->TriggerOffers(trigger);
}

// Opens the popup directly, without the queue, the preloaded picture or the CanShow check that
// automatic popups go through. If the offer is unknown or invalid, nothing happens.
void OffersManager::ShowOffer(const std::string& name) {
  const auto* service = Hux::Zentro::Hub::Find<OfferService>();
  const Offer offer = service && AreOffersEnabled() ? service->GetOffer(name) : nullptr;
  if (offer && offer->IsValid()) OfferPopup::Open(offer, {});
}

void OffersManager::OnOffersUpdated() {
  const auto* service = Hux::Zentro::Hub::Find<OfferService>();
  if (!service || pendingTrigger_.empty()) return;
  const Offers offers = service->GetTriggeredOffers(pendingTrigger_);
  if (offers.empty()) return;  // a matching offer may arrive later
  // Cleared before the popup is queued, so one trigger leads to one popup at most, even if more
  // updates follow. The trigger is also used up if DisplayPopupOffer declines.
  pendingTrigger_.clear();
  DisplayPopupOffer(offers.front(), {});
}

// Whether the popup opens without any request by the player.
static bool IsUnrequested(std::string_view location) {
  // These popups wait in the queue for an idle view. Those for a trigger have an empty location
  // and are queued as immediate.
  return location == "region" || location == "world" || location == "login";
}

// Loads the offer's picture, then queues its popup.
void OffersManager::DisplayPopupOffer(const Offer& offer, const std::string& location) {
  if (!AreOffersEnabled() || !NUEUtils::IsNUEIslandComplete()) return;
  // Set before the picture loads, because loading may take a while and other events could ask for
  // a popup meanwhile. SpawnOfferPopup or a disconnect resets it.
  isPopupQueued_ = true;
  // The result of loading is ignored, so a missing picture does not hold back the popup. Capturing
  // the shared pointer keeps the offer alive until then.
  PreloadOfferKeyart(*offer, [offer, location](bool, engine::Texture*) {
    using Flags = UISurfaceQueueManager::TriggerFlags;
    const auto show = [offer, location](const engine::Value&, const engine::Action<>& done) {
      SpawnOfferPopup(offer, location, done);
    };
    UISurfaceQueueManager::Instance()->Add(show, /*triggerDelay=*/0.5f, UISurfaceQueueManager::kNoTimeout, {},
                                           IsUnrequested(location) ? Flags::WaitForIdleView : Flags::Immediate);
  });
}

static std::string BannerOf(const Hux::Zentro::Offer& offer) {
  // Must be the style that OfferPopup uses for its card, or another picture than the one shown
  // would be preloaded.
  return OfferStoreCardController::GetBackgroundPath(offer, StoreCardBase::Style::Large);
}

void OffersManager::PreloadOfferKeyart(const Hux::Zentro::Offer& offer, const ImageUtils::Loaded& callback) {
  const std::string banner = BannerOf(offer);
  // The callback still has to run, because it is what queues the popup.
  if (banner.empty()) return callback(false, nullptr);
  const KeyArtManager& keyArt = KeyArtManager::Instance();
  // A banner that is no key art tag is taken for a URL. UnloadOfferKeyart makes the same choice,
  // so a picture is released where it was loaded.
  if (keyArt.IsValidTag(banner)) {
    keyArt.LoadImage(banner, {}, callback);
  } else {
    ImageUtils::LoadCachedImageFromURL(banner, {}, callback);
  }
}

void OffersManager::UnloadOfferKeyart(const Hux::Zentro::Offer& offer) {
  const std::string banner = BannerOf(offer);
  const KeyArtManager& keyArt = KeyArtManager::Instance();
  if (keyArt.IsValidTag(banner)) {
    keyArt.UnloadImage(banner, {});
  } else {
    ImageUtils::Unload(banner, {});
  }
}

void OffersManager::SpawnOfferPopup(const Offer& offer, const std::string& location, const engine::Action<>& done) {
  // Comes before all checks, because the popup leaves the queue whether it opens or not. If the
  // flag stayed set, no later offer for a location could be shown until a disconnect.
  isPopupQueued_ = false;
  // Each path below must lead to this call, either at once or when the popup closes: it releases
  // the picture and tells the queue that this entry is done.
  const auto finish = [offer, done] {
    UnloadOfferKeyart(*offer);
    done();
  };
  // By now the offer may have been bought, or another player may have signed in.
  const auto* service = Hux::Zentro::Hub::Find<OfferService>();
  const bool isAvailable = service && service->GetOffer(offer->OfferName) && offer->IsValid();
  const bool isInTutorial = NUEDataManager::HasActiveModule() && !NUEStore::Instance().MayBeInterrupted();
  // The order matters: CanShowAndUpdate is reached only if the offer is available and no tutorial
  // stands in the way, so an offer held back for those reasons is not updated.
  if (!isAvailable || isInTutorial || !offer->CanShowAndUpdate()) return finish();
  UISurfaceQueueManager::CallWhenClosed(OfferPopup::Open(offer, location), finish);
}

// ---- Triggers

void OffersManager::OnWindowClosed(Hux::WindowInfoPtr info) {
  // The offer popup sits in the modal layer, so it needs the test by name. Other modals are
  // ignored.
  if (info->layer != QueltWindowLayer::Popup() && info->name != OfferPopup::kName) return;
  // Stored before the check below, which is how an offer popup blocks its own successor. After it
  // closes, no offer follows until some other window of the popup layer has closed.
  lastClosedWindow_ = info->name;
  MaybeShowOfferBetweenWindows();
}

void OffersManager::OnWindowStackChanged(const Hux::WindowLayer* layer) {
  if (layer == QueltWindowLayer::Popup()) MaybeShowOfferBetweenWindows();
}

// Shows an offer if no window is open in the home region or on the map, but never two in a row.
void OffersManager::MaybeShowOfferBetweenWindows() {
  if (lastClosedWindow_ == OfferPopup::kName || lastClosedWindow_ == "Loading_Screen") return;
  if (UIUtils::AreWindowsOpen() || TourManager::Instance().HasTour()) return;
  const auto* views = ReactiveViewLayer::ViewStateTracker::Instance();
  if (!views) return;
  // If neither view is ready, nothing is shown. The next change of windows brings another try.
  if (views->RegionReady()) {
    MaybeShowOfferForLocation("region");
  } else if (views->WorldReady()) {
    MaybeShowOfferForLocation("world");
  }
}

void OffersManager::OnBuildingFinalized(const std::shared_ptr<BuildingData>& building) {
  if (building->Config()->BuildingClass != "commons") return;
  // Looks for an offer only after the refresh, so that offers which arrive with it are considered.
  // After a timeout it uses those already there.
  RefreshOffers([] { MaybeShowOfferForLocation("region"); });
}
