/*
 * Sells payouts for real money and follows each purchase until the goods are granted. Backend
 * replies become items in _toBeEnumerated, and once the app store has answered, OnEnumerate
 * publishes the valid ones in _enumeratedPayouts. A purchase goes from PurchaseOffer through the
 * backend's check to the app store, whose receipts reach OnVerify and wait in _verify. Update
 * sends them to the backend, and OnVerifyPayout completes them or schedules a retry. Receipts
 * outlive a disconnect, whereas the catalog belongs to one session. Initialize must run first,
 * because it creates the API and the app store's manager.
 */
#include "client/sdk/store/PaymentsManager.h"

#include <algorithm>
#include <stdexcept>

#include "client/core/data/DeveloperPayload.h"
#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Telemetry.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/goods/InventoryManager.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/services/SaveLoadManager.h"
#include "client/sdk/services/URLManager.h"
#include "client/sdk/store/iap/Manager.h"
#include "client/sdk/store/OffersManager.h"
#include "client/sdk/store/PayoutSale.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

namespace Hux::Zentro {

static constexpr std::int32_t kNoPayout = SavedPaymentPrefs::kNoPayout;
static constexpr std::string_view kUnknownPaymentError = "ID_ZENTRO_ERROR_UNKNOWN";

PaymentsManager::PaymentsManager() {
  On<Json>("offers", &PaymentsManager::OnCatalogChanged);
  On<Json>("payouts", &PaymentsManager::OnCatalogChanged);
  On<Visibility>("visiblity", &PaymentsManager::OnVisibility);
}
PaymentsManager::~PaymentsManager() = default;

void PaymentsManager::Initialize(const Zentro::Config& config) {
  _config = config.PaymentsConfig;
  // The notifications below use the listener without a null check, so a missing one must stop the
  // start.
  if (!_config.Listener) throw std::invalid_argument("Missing payments listener");
  _api.emplace(*Hub().ApiEndPoint());
  Hub::Find<SaveLoadManager>()->Register(PaymentPrefs);

  IAP::Config billing;
  billing.PublicKey = _config.IAPPublicKey;
  // The app store's manager reports back through these callbacks. They point to this object, which
  // owns that manager.
  billing.Verify = {this, &PaymentsManager::OnVerify};
  billing.OnEnumerate = {this, &PaymentsManager::OnEnumerate};
  billing.OnPurchaseFailed = {this, &PaymentsManager::OnPurchaseFailed};
  billing.OnPurchaseCanceled = {this, &PaymentsManager::OnPurchaseCanceled};
  billing.OnPurchasePending = {this, &PaymentsManager::OnPurchasePending};
  billing.OnInitComplete = {this, &PaymentsManager::OnProviderInitComplete};
  // Until then, Update leaves all receipts in the queue.
  billing.OnReadyForReceipts = [this] { _isReadyForReceipts = true; };
  _iapManager = std::make_unique<IAP::Manager>(std::move(billing));

  URLManager& urls = *Hub::Find<URLManager>();
  // Shared by both routes. A tab ID that isn't found gives null, which opens the default tab just
  // like the route without a tab.
  const auto jumpToStore = [this](const PaymentsTab* tab) {
    if (_config.JumpToStore) _config.JumpToStore(tab);
  };
  urls.Register("/payments/store/:tab",
                [=, this](const URLRequest& request) { jumpToStore(GetPaymentTab(request.GetString("tab"))); });
  urls.Register("/payments/store", [=](const URLRequest&) { jumpToStore(nullptr); });
}

void PaymentsManager::Connect() {
  SetState(SubSystemState::Connected);  // a login need not wait for the app store
  // Also holds back receipts left from the last session until the app store has answered for the
  // new catalog.
  ClearCatalogue();
  FetchPayouts();
}

void PaymentsManager::Disconnect(bool) {
  // Must be read before the resets below, which clear the very flags it is made of.
  const bool hasPendingPurchase = IsPurchaseInProgress() || IsVerifying();
  ClearCatalogue();
  _tabs.clear();
  // Responses to pending requests will be ignored. Receipts are checked again in the next session.
  PurchasingInProgress = false;
  for (Receipt& receipt : _verify) receipt.isSent = false;
  // Refused receipts get another chance in the next session. _completed is kept, so that a receipt
  // that was already granted isn't verified again.
  _refused.clear();
  SetState(SubSystemState::Disconnected);
  // Told last, so that a listener that asks for the state finds it already disconnected.
  if (hasPendingPurchase) _config.Listener->OnOfferPurchaseCanceled();
}

void PaymentsManager::Update() {
  const std::int32_t now = Time::Now();
  // Receipts need the published payouts to find out what was bought, and the player's external ID
  // to tell whose they are.
  if (!_verify.empty() && Hub().IsConnected() && _isReadyForReceipts && _enumerated && !_externalId.empty()) {
    // A receipt whose payout wasn't found waits until _enumerations has moved on, because
    // searching the same payouts again would fail again.
    Receipt* dueReceipt = engine::FindIf(_verify, [&](const Receipt& receipt) {
      return !receipt.isSent && receipt.transaction.delayUntil <= now && receipt.missedIn != _enumerations;
    });
    // Sends at most one receipt per update. The pointer leads into _verify and is valid only until
    // that vector changes.
    if (dueReceipt) VerifyPayout(*dueReceipt);
  }
  // Both times are in seconds, and 0 means that nothing is scheduled.
  if (_fetchAfter > 0 && now >= _fetchAfter) FetchPayouts();
  if (_offersFetchedAfter > 0 && now >= _offersFetchedAfter) {
    _config.Listener->OnOffersFetched();
    // Moves on to the next payout due to appear. Otherwise the listener would be notified at every
    // update from now on.
    setupOffersFetchedAfter();
  }
}

// ---- Catalog

void PaymentsManager::ClearCatalogue() {
  _sale.reset();
  _bonusItems.clear();
  _toBeEnumerated.clear();
  _enumeratedPayouts.clear();
  _enumerated = false;
}

void PaymentsManager::FetchPayouts() {
  // This request replaces a scheduled one.
  _fetchAfter = 0;
  const auto onFetched = [this](const std::string& error, const Json& reply) {
    if (error.empty()) return OnPayouts(reply);
    engine::log::Error("Failed to get payout: {}", error);
    FatalError(error);
  };
  // The promo eligibility is sent only if it is known and no catalog has arrived since.
  _api->FetchPayouts(_iapManager->ProviderName(), _promoEligible, InSession(onFetched));
}

void PaymentsManager::OnPayouts(const Json& reply) {
  _metadatas = IAP::Metadata(_config.SetMetaDataTypeMapping, {}, Dot::Object("data.metadata", reply));
  // The answer has served its purpose with this catalog, so later requests leave it out.
  _promoEligible.reset();
  // The current values serve as defaults, so a reply that lacks a setting leaves it unchanged.
  _isPurchasingAlwaysFalse = Dot::Bool("is_purchasing_always_false", reply, _isPurchasingAlwaysFalse);
  _isVerifyingAlwaysFalse = Dot::Bool("is_verifying_always_false", reply, _isVerifyingAlwaysFalse);
  _validVerifyCount = Dot::Integer("valid_verify_count", reply, _validVerifyCount);
  _externalId = Dot::String("externalTrkid", reply, _externalId);
  // Receipts can be queued before the player's external ID is known, when they can't be told from
  // another player's. This must therefore follow the assignment above.
  std::erase_if(_verify, [this](const Receipt& receipt) { return IsFromAnotherPlayer(receipt.transaction); });

  const std::string cdn = Dot::String("cdn", reply);
  // Only the first payout set is used; the sale, the bonus items and the payouts all come from it.
  const Json set = Dot::Object("data.payoutSets.0", reply);
  _tabs = Dot::List<PaymentsTab>("data.tabs", reply, {}, /*invalidIsError=*/false);
  _sale = set["sale"].IsTable() ? std::make_unique<PayoutSale>(set["sale"], cdn) : nullptr;
  _bonusItems = Dot::List<RedeemerItem>("redeemers", set, {}, /*invalidIsError=*/false);

  // Keeps the payouts if the app store has not answered yet, because its next reply will be about them.
  if (std::exchange(_enumerated, false)) _toBeEnumerated.clear();
  for (const Json& payout : set["payouts"].Items()) {
    if (!payout.IsTable()) continue;
    auto item = std::make_shared<IAP::Item>(_externalId, payout, cdn, _config.PayoutMetaDataTypeMapping);
    // A payout that is still waiting from an earlier reply keeps its first item. The same product
    // may be listed again under another payout ID.
    const bool isListed = std::ranges::any_of(_toBeEnumerated, [&](const auto& other) {
      return other->productId == item->productId && other->payoutId == item->payoutId;
    });
    if (!isListed) _toBeEnumerated.push_back(std::move(item));
  }
  _iapManager->Enumerate(Dot::Object("provider_data", reply, Json::Table()), _toBeEnumerated);
}

// Publishes the payouts that the app store sells, grouped by product.
void PaymentsManager::OnEnumerate() {
  // The reverse search finds the last payout of the same product, and base() is the position right
  // behind it. Products A, B, A thus become A, A, B, while a new product goes to the end.
  Items payouts;
  for (const auto& item : _toBeEnumerated) {
    if (!item->valid) continue;
    const auto lastOfProduct = std::find_if(payouts.rbegin(), payouts.rend(),
                                            [&](const Item& other) { return other->productId == item->productId; });
    payouts.insert(lastOfProduct == payouts.rend() ? payouts.end() : lastOfProduct.base(), item);
  }
  // The new payouts and the flag are in place before anyone is called below, so that a call back
  // into this class finds the current catalog.
  _enumeratedPayouts = std::move(payouts);
  _enumerated = true;
  ++_enumerations;
  _iapManager->ReadyForReceipts();
  _config.Listener->OnOffersFetched();
  // Loops over a copy, because a source may add or remove itself during the call.
  for (IExternalPayoutSource* source : std::vector(_externalSources)) source->OnPayouts(_enumeratedPayouts);
  setupOffersFetchedAfter();
}

void PaymentsManager::setupOffersFetchedAfter() {
  // Finds the earliest time in the future at which a payout appears, or 0 if there is none. At
  // time 100, payouts with 90, 300 and 200 give 200: 90 has passed, and 200 then replaces 300.
  const std::int32_t now = Time::Now();
  _offersFetchedAfter = 0;
  for (const Item& item : _enumeratedPayouts) {
    const bool isSooner = _offersFetchedAfter == 0 || item->showAfter < _offersFetchedAfter;
    if (item->showAfter > now && isSooner) _offersFetchedAfter = item->showAfter;
  }
}

void PaymentsManager::OnVisibility(const Visibility& visibility) {
  for (const auto& [id, show] : visibility.updates) {
    // The published payouts are the same objects as these, so a change made here is visible there
    // too.
    for (const auto& item : _toBeEnumerated) {
      if (id < 1 || item->payoutId != id || !item->valid) continue;
      item->SetShow(show);
      _config.Listener->OnOffersFetched();
      break;
    }
  }
}

void PaymentsManager::AddExternalPayoutSource(IExternalPayoutSource& source) {
  // Removing it first keeps a source from being listed twice. Only a pointer is stored, so a
  // source must be removed before it is destroyed.
  RemoveExternalPayoutSource(source);
  _externalSources.push_back(&source);
}

PaymentsManager::Item PaymentsManager::GetPayoutItem(std::int32_t payoutId) const {
  // The result is null for an unknown ID, which VerifyPayout relies on to notice payouts that are
  // gone.
  return engine::Find(_enumeratedPayouts, payoutId, [](const Item& item) { return item->payoutId; });
}

const PaymentsTab* PaymentsManager::GetPaymentTab(std::string_view id) const {
  if (id.empty()) return nullptr;
  // An underscore in a tab's ID stands for a space, so "big_packs" is found as "big packs". The
  // result points into _tabs and is valid only until the next catalog or disconnect.
  return engine::FindIf(_tabs, [&](const PaymentsTab& tab) {
    return std::ranges::equal(
        tab.ID, id, [](char tabLetter, char idLetter) { return (tabLetter == '_' ? ' ' : tabLetter) == idLetter; });
  });
}

std::vector<PaymentsTab> PaymentsManager::VisibleTabs() const {
  std::vector<PaymentsTab> visibleTabs = _tabs;
  // What counts as empty depends on the tab: with ShowInvisible, hidden payouts fill it too.
  std::erase_if(visibleTabs, [this](const PaymentsTab& tab) { return tab.HideIfEmpty && GetItemsForTab(tab).empty(); });
  return visibleTabs;
}

PaymentsManager::Items PaymentsManager::GetItemsForTab(const PaymentsTab& tab) const {
  Items items;
  for (const Item& item : _enumeratedPayouts) {
    // A tab without an ID takes payouts from all tabs, and a payout without tabs appears in each
    // of them.
    const bool isInTab = tab.ID.empty() || item->tabs.empty() || engine::Contains(item->tabs, tab.ID);
    if (isInTab && (item->show() || tab.ShowInvisible)) items.push_back(item);
  }
  return items;
}

PaymentsManager::Items PaymentsManager::GetItemsForTab(std::string_view tabId) const {
  const PaymentsTab* tab = GetPaymentTab(tabId);
  return GetItemsForTab(tab ? *tab : PaymentsTab::kDefaultPaymentsTab);
}

bool PaymentsManager::PayoutsContainRedeemer(const RedeemerItem& candidate) const {
  // Besides the payouts themselves, the bonus items of the whole set count as well.
  return std::ranges::any_of(_enumeratedPayouts, [&](const Item& item) { return item->ContainsRedeemer(candidate); }) ||
         std::ranges::any_of(_bonusItems, [&](const RedeemerItem& item) { return item.IsSameItem(candidate); });
}

void PaymentsManager::OnProviderInitComplete(bool success) {
  if (!success) return engine::log::Info("PaymentsManager: Error setting up GoogleIAPProvider");
  _iapManager->CheckPromoEligible({this, &PaymentsManager::OnPromoChecked});
}

void PaymentsManager::OnPromoChecked(const std::string& answer) {
  // The answer is a text. Anything but these two words is an error message, and the eligibility
  // then stays as it was.
  if (answer != "true" && answer != "false") {
    return engine::log::Warning("PaymentsManager: error checking for promo eligibility - {}", answer);
  }
  _promoEligible = answer == "true";
  // Without a connection the answer just stays stored, and the FetchPayouts that follows the next
  // login sends it.
  if (State() != SubSystemState::Connected) return;
  const auto onFlagged = [this](const std::string& error, const Json& reply) {
    if (!error.empty()) return engine::log::Error("PaymentsManager: Error flagging promo eligible - {}", error);
    // The reply may bring a catalog that fits the eligibility. Without one the present catalog
    // must stay, because OnPayouts would empty it.
    if (!Dot::Find("data.payoutSets.0", reply).IsNull()) OnPayouts(reply);
  };
  _api->FlagPromoEligible(*_promoEligible, InSession(onFlagged));
}

// ---- Purchases

bool PaymentsManager::IsPurchaseInProgress() const { return PurchasingInProgress || _iapManager->IsPurchasing(); }

// For display: the backend can switch this off, and open verifications count. PurchaseOffer asks
// IsPurchaseInProgress instead, so the switch never lets two purchases overlap, and a receipt in
// verification doesn't block the next purchase.
bool PaymentsManager::IsPurchasing() const {
  return !_isPurchasingAlwaysFalse && (IsVerifying() || IsPurchaseInProgress());
}

void PaymentsManager::PurchaseOffer(const Item& item) {
  if (IsPurchaseInProgress()) return;
  // Covers the time until the backend has answered the check. From then on the app store's manager
  // knows whether a purchase is running.
  PurchasingInProgress = true;
  StartRoutine(Purchase(item));
}

// Takes the item by value, because the routine goes on after the caller's reference may be gone.
Coroutines::Routine PaymentsManager::Purchase(Item item) {
  constexpr int kTimeoutMS = 200;
  const int session = Hub().Session();
  // Noted before the player can pay, because a receipt may not name its payout and FindPayoutId
  // then depends on this note.
  PaymentPrefs.SetPendingPayment(item.get());
  PaymentPrefs.Save();
  const std::int64_t deadline = Time::NowMS() + kTimeoutMS;
  // Gives the save up to 200 ms to get under way. The purchase goes ahead after that in either
  // case.
  while (!Hub::Find<SaveLoadManager>()->SaveApiCallStart) {
    if (Time::NowMS() > deadline) {
      engine::log::Info("[ZentroPaymentsManager][SavePaymentPrefsToServerCoroutine] timeout");
      break;
    }
    co_await engine::NextFrame();
  }
  // Disconnect has already reset the flag and told the listener that the purchase was canceled.
  if (session != Hub().Session()) co_return;
  OnPaymentAttempt(*item);
  _api->CheckPayout(
      _iapManager->ProviderName(), _externalId, item->payoutId,
      InSession([this, item](const std::string& error, const Json& reply) { OnCheckPayout(item, error, reply); }));
}

void PaymentsManager::OnCheckPayout(const Item& item, const std::string& error, const Json& reply) {
  PurchasingInProgress = false;
  if (error.empty()) {
    // Must be set before the call, because the app store's callbacks clear it, and OnVerify uses
    // it to recognize the receipt of this purchase.
    _isAppStorePending = true;
    return _iapManager->PurchaseItem(item);
  }
  // The store shown to the player is out of date. The reply may then contain the current payouts,
  // which replace it after the listener has been told.
  const bool isExpired = error == "expired-payout" || error == "expired-set";
  OnPurchaseFailed(isExpired ? "ID_ZENTRO_ERROR_PAYOUT_EXPIRED" : std::string(kUnknownPaymentError));
  if (isExpired && !Dot::Find("data.payoutSets.0", reply).IsNull()) OnPayouts(reply);
}

void PaymentsManager::OnPurchaseFailed(const std::string& error) {
  engine::log::Info("Purchase failed! {}", error);
  _isAppStorePending = false;
  // The purchase is over, so a later receipt must not be matched to its payout.
  PaymentPrefs.SetPendingPayment(nullptr);
  PaymentPrefs.Save();
  _config.Listener->OnOfferPurchaseFailed(error, /*duringVerify=*/false);
}

void PaymentsManager::OnPurchaseCanceled() {
  engine::log::Info("OnPurchaseCanceled");
  _isAppStorePending = false;
  PaymentPrefs.SetPendingPayment(nullptr);
  PaymentPrefs.Save();
  _config.Listener->OnOfferPurchaseCanceled();
}

// The player will pay later. Stores which payout the order is for, because the receipt can arrive at any time.
void PaymentsManager::OnPurchasePending(const std::string& orderId, std::int64_t timestamp) {
  // Must be read before OnPurchaseCanceled below, which clears the pending payment.
  const std::int32_t payoutId = PaymentPrefs.GetPendingPayoutId();
  engine::log::Info("OnPurchasePending orderId={} timestamp={} payoutId={}", orderId, timestamp, payoutId);
  if (payoutId != kNoPayout) PaymentPrefs.SetPendingPayoutId(orderId, timestamp, payoutId);
  OnPurchaseCanceled();
}

// Without a handler from the game, no error is ignored.
bool PaymentsManager::ShouldIgnoreError(std::int32_t code, const std::string& domain) const {
  return _config.ErrorHandling &&
         _config.ErrorHandling(code, domain) == PaymentsConfig::ErrorHandlingResponse::IgnoreError;
}

// ---- Receipts

bool PaymentsManager::IsVerifying() const {
  // A receipt that waits for a retry counts only for its first attempts, so that one that keeps
  // failing doesn't look like a purchase in progress forever. With a _validVerifyCount of 3,
  // attempt 2 still counts and attempt 3 doesn't, unless it is being sent.
  return !_isVerifyingAlwaysFalse && std::ranges::any_of(_verify, [this](const Receipt& receipt) {
    return receipt.isSent || receipt.transaction.attempt < _validVerifyCount;
  });
}

static DeveloperPayload ParsePayload(const IAP::Transaction& transaction) {
  // The app store's payload is JSON, and our own data is a string inside it that needs parsing of
  // its own.
  return DeveloperPayload::Parse(Dot::String("developerPayload", JSON::Parse(transaction.payload)));
}

// Returns true if another player of this device has paid. The receipt stays open in the app store until that player is
// back.
bool PaymentsManager::IsFromAnotherPlayer(const IAP::Transaction& transaction) const {
  const std::string buyer = ParsePayload(transaction).externalId;
  // If either ID is unknown, the receipt is accepted for now. OnPayouts checks again once the
  // player's ID has arrived.
  return !buyer.empty() && !_externalId.empty() && buyer != _externalId;
}

std::vector<PaymentsManager::Receipt>::iterator PaymentsManager::FindReceipt(const std::string& transactionId) {
  return std::ranges::find(_verify, transactionId, [](const Receipt& receipt) -> const std::string& {
    return receipt.transaction.transactionId;
  });
}

void PaymentsManager::OnVerify(const IAP::Transaction& transaction) {
  const std::string& id = transaction.transactionId;
  // Receipts can also arrive without a purchase, such as those left from an earlier session. Only
  // one that ends the current purchase may report its failure below.
  const bool isPurchaseResult = _isAppStorePending && !_iapManager->IsPurchasing();
  if (isPurchaseResult) _isAppStorePending = false;
  const bool isCompleted = _completed.contains(id);
  // The app store has returned a receipt that was already settled, so it is completed there again
  // but not sent to the backend.
  if (isCompleted) _iapManager->Complete(transaction);
  // Another player's receipt is neither queued nor completed here.
  if (!isCompleted && !_refused.contains(id) && !IsFromAnotherPlayer(transaction) && FindReceipt(id) == _verify.end()) {
    engine::log::Info("IAP Verify");
    return _verify.push_back({transaction});
  }
  // If an earlier purchase of the product is still open, the app store returns its receipt instead of selling the
  // product again. The player must then be told that this purchase has failed.
  if (isPurchaseResult) OnPurchaseFailed(std::string(kUnknownPaymentError));
}

// Returns the ID of the payout that a receipt is for. If the receipt doesn't name it, and its product has several
// payouts, the pending payments tell which one it is. Those in memory take precedence over those saved on this device.
std::int32_t PaymentsManager::FindPayoutId(const IAP::Transaction& transaction) {
  if (const std::int32_t id = ParsePayload(transaction).payoutId; id != kNoPayout) return id;
  const auto isOfProduct = [&](const Item& item) { return item->productId == transaction.productId; };
  // With a single payout for the product there is nothing to choose, so the pending payments
  // aren't needed.
  if (std::ranges::count_if(_enumeratedPayouts, isOfProduct) == 1) {
    return (*std::ranges::find_if(_enumeratedPayouts, isOfProduct))->payoutId;
  }
  for (const bool isFromDevice : {false, true}) {
    if (isFromDevice) PaymentPrefs.LoadFromLocalPlayerPrefs();
    // A payout stored for this very order is more certain than the one of the latest purchase
    // attempt.
    if (const std::int32_t id = PaymentPrefs.GetPendingPayoutId(transaction.transactionId); id != kNoPayout) return id;
    if (const std::int32_t id = PaymentPrefs.GetPendingPayoutId(); id != kNoPayout) return id;
  }
  return kNoPayout;
}

// Returns the likeliest payout of a product: one in the player's offers, otherwise the first one in the store.
PaymentsManager::Item PaymentsManager::GuessPayout(const std::string& productId) const {
  const std::set<std::int32_t> offeredIds = Hub::Find<OffersManager>()->GetOfferPayoutIdsSet();
  Item firstMatch;
  for (const Item& item : _enumeratedPayouts) {
    if (item->productId != productId) continue;
    if (offeredIds.contains(item->payoutId)) return item;
    // The search goes on after this, because a later payout may be in an offer and would be the
    // better guess.
    if (!firstMatch) firstMatch = item;
  }
  return firstMatch;
}

void PaymentsManager::VerifyPayout(Receipt& receipt) {
  const IAP::Transaction& transaction = receipt.transaction;
  const std::int32_t id = FindPayoutId(transaction);
  // Sent to the backend with the receipt, to say that the payout is a guess or is no longer in the
  // catalog.
  bool isMissing = id == kNoPayout;
  if (isMissing) {
    engine::log::Error(
        "[ZentroPaymentsManager][VerifyPayout] Player has no pending payment ID stored, running failsafe");
  }
  Item item = isMissing ? GuessPayout(transaction.productId) : GetPayoutItem(id);
  // On the first miss, asks for a new catalog and leaves the receipt queued. Since missedIn is
  // then no longer 0, a second miss goes on to the substitute below.
  if (!item && receipt.missedIn == 0) {  // the backend may have changed what is for sale
    engine::log::Warning("Failed to verify receipt! Cant find payout");
    ++receipt.transaction.attempt;
    receipt.missedIn = _enumerations;
    return FetchPayouts();
  }
  if (!item) {  // no longer for sale, but the backend knows all earlier payouts
    const Json payout = Json::Table({{"payoutid", id}, {"thirdPartyId", transaction.productId}});
    item = std::make_shared<IAP::Item>(_externalId, payout);
    isMissing = true;
  }
  // Keeps Update from sending the receipt again until a retry or a disconnect clears the flag.
  receipt.isSent = true;
  const Json data = Json::Table({{"cents", item->cents},
                                 {"currency", item->currencyCode},
                                 {"externalTrkid", _externalId},
                                 {"payoutid", item->payoutId},
                                 {"platform", transaction.platform},
                                 {"transaction-id", transaction.transactionId},
                                 {"attempt", transaction.attempt},
                                 {"missingPayoutId", isMissing},
                                 {"response-data", transaction.payload},
                                 {"response-signature", transaction.signature}});
  // The reply gets a copy of the transaction ID rather than the receipt, because _verify can
  // change in the meantime and move or remove its elements.
  _api->VerifyPayout(
      _iapManager->ProviderName(), data,
      InSession([this, item, id = transaction.transactionId](const std::string& error, const Json& reply) {
        OnVerifyPayout(item, id, error, reply);
      }));
}

void PaymentsManager::OnVerifyPayout(const Item& item, const std::string& transactionId, const std::string& error,
                                     const Json& reply) {
  const auto receipt = FindReceipt(transactionId);
  // The receipt may have left the queue since, for example because OnPayouts found that it belongs
  // to another player.
  if (receipt == _verify.end()) return;
  // The error in the response's table takes precedence over the general one.
  std::string reason = Dot::String("error", reply);
  if (reason.empty()) reason = error;
  // Needs both: no error and an explicit success. A reply with neither becomes an unknown error,
  // so the reason is never empty after a failure.
  const bool isGranted = reason.empty() && Dot::Bool("success", reply);
  if (!isGranted && reason.empty()) reason = kUnknownPaymentError;
  // With passThru the failure is final, and the receipt is completed without goods. Otherwise it
  // stays open for another attempt.
  if (!isGranted && !Dot::Bool("passThru", reply)) return ScheduleRetry(receipt, reason, reply);

  // A copy, because Complete erases the receipt and the telemetry below still needs its data.
  const IAP::Transaction transaction = receipt->transaction;
  Complete(receipt);
  if (!isGranted) {
    StartRoutine(HandlePurchaseFailed(reason));
    return;
  }
  const std::int32_t delay = Dot::Integer("delay", reply);
  if (delay < 1) {
    FetchPayouts();
  } else {
    // The backend's delay is a point in time rather than a duration, since Update compares it with
    // the current time.
    _fetchAfter = delay;
  }
  // If the reply doesn't list the goods, those of the payout are reported.
  Rewards rewards = Dot::List<RedeemerItem>("redeems", reply, item->redeemers);
  StartRoutine(HandlePurchaseSuceeded(item, std::move(rewards), transactionId));
  Telemetry::TrackPayment(*item, transaction);
}

void PaymentsManager::Complete(std::vector<Receipt>::iterator receipt) {
  // Recorded first, so that OnVerify recognizes the receipt if the app store returns it again.
  _completed.insert(receipt->transaction.transactionId);
  // Moved out before the erase, which invalidates the iterator. The app store is called last, when
  // the queue is consistent again.
  const IAP::Transaction transaction = std::move(receipt->transaction);
  _verify.erase(receipt);
  _iapManager->Complete(transaction);
}

// Schedules the next attempt to verify a receipt, unless the backend wants no more. The delay doubles from 5 seconds up
// to 5 minutes, unless the backend specifies a time.
void PaymentsManager::ScheduleRetry(std::vector<Receipt>::iterator receipt, const std::string& error,
                                    const Json& reply) {
  constexpr int kMinWaitSeconds = 5, kMaxWaitSeconds = 300, kMaxDoublings = 6;
  engine::log::Warning("Fatal: failed to verify payout");
  IAP::Transaction& transaction = receipt->transaction;
  // Attempt 0 waits 5 seconds, attempt 1 waits 10 and attempt 5 waits 160. Six doublings give 320,
  // which is cut to 300, so more would only risk an overflow of the shift.
  const int doublings = std::min(transaction.attempt, kMaxDoublings);
  const std::int32_t delay = Dot::Integer("delay", reply);
  transaction.delayUntil = delay > 0 ? delay : Time::Now() + std::min(kMinWaitSeconds << doublings, kMaxWaitSeconds);
  // The backend can raise the count but not hold it back: after attempt 2, a reply of 7 gives 7,
  // and a reply of 1 gives 3.
  transaction.attempt = std::max(transaction.attempt + 1, Dot::Integer("attempt", reply));
  receipt->isSent = false;
  // The player hears of a failing receipt once, not at each retry. The old value is kept in a
  // local variable because the receipt may be erased below.
  const bool wasInformed = std::exchange(receipt->isPlayerInformed, true);
  if (Dot::Bool("noreadd", reply)) {
    // The ID must be stored before the erase, which destroys the transaction it is read from.
    // OnVerify then ignores this receipt until the session ends.
    _refused.insert(transaction.transactionId);
    _verify.erase(receipt);
  }
  if (!wasInformed) _config.Listener->OnOfferPurchaseFailed(error, /*duringVerify=*/false);
  if (_config.FetchPayoutsOnError) FetchPayouts();
}

Coroutines::Routine PaymentsManager::WaitForSaves(std::string operation) {
  constexpr int kTimeoutSeconds = 10;
  const std::int32_t deadline = Time::Now() + kTimeoutSeconds;
  while (!SaveLoadManager::IsReady) {
    if (Time::Now() > deadline) {
      engine::log::Warning("{} timeout", operation);
      // Ends only this wait. The callers carry on after a timeout and still report the actual
      // result.
      _config.Listener->OnOfferPurchaseTimeout(operation + " timeout");
      co_return;
    }
    co_await engine::NextFrame();
  }
}

// The goods are already in the player's account. The rest only informs the player, and is skipped if the session has
// ended.
Coroutines::Routine PaymentsManager::HandlePurchaseSuceeded(Item item, Rewards rewards, std::string transactionId) {
  // Remembered before the first wait, so that a change of session during any of the waits is
  // noticed.
  const int session = Hub().Session();
  if (auto* inventory = Hub::Find<InventoryManager>()) {
    // Brings the inventory up to date first, so that the listener finds the new goods in it.
    const Coroutines::RoutineHandle sync = inventory->Wait(inventory->Sync());
    while (sync.IsRunning()) co_await engine::NextFrame();
  }
  co_await WaitForSaves("HandlePurchaseSuceeded");
  if (session != Hub().Session()) co_return;
  PaymentPrefs.ClearPendingPayoutId(transactionId);
  // The player may have started another purchase during the verification, and its pending payment
  // must survive.
  if (PaymentPrefs.GetPendingPayoutId() == item->payoutId) PaymentPrefs.SetPendingPayment(nullptr);
  PaymentPrefs.SetPendingReward(item.get());
  PaymentPrefs.Save();
  _config.Listener->OnOfferPurchaseSuceeded(item, rewards);
}

Coroutines::Routine PaymentsManager::HandlePurchaseFailed(std::string error) {
  // The receipt has been completed by now, so all that remains is to store the error and tell the
  // player, if the session is still the same.
  const int session = Hub().Session();
  co_await WaitForSaves("HandlePurchaseFailed");
  if (session != Hub().Session()) co_return;
  PaymentPrefs.SetPendingError(error);
  PaymentPrefs.Save();
  _config.Listener->OnOfferPurchaseFailed(error, /*duringVerify=*/false);
}

// ---- Telemetry

void PaymentsManager::LogTelemetryEvent(const std::string& eventName, Json eventData) const {
  if (_config.AddAdditionalPaymentTelemetry) _config.AddAdditionalPaymentTelemetry(eventData);
  // Set after the game's own data, which therefore can't replace the user ID.
  eventData.Set("uid", Hub().LocalUserId());
  Telemetry::Event(eventName, 1, eventData);
}

void PaymentsManager::OnEnterPaymentStore(const Json& eventData) const {
  // Each visit is reported under two event names with the same data.
  LogTelemetryEvent("hc_store_visit", eventData);
  LogTelemetryEvent("client_payments/hc_store_visit", eventData);
}

void PaymentsManager::OnPaymentAttempt(const IAP::Item& item, Json eventData) const {
  // Set after the caller's data, so the item's own IDs win over entries with the same names.
  eventData.Set("productId", item.productId);
  eventData.Set("payoutId", item.payoutId);
  LogTelemetryEvent("client_payments/hc_purchase_attempt", eventData);
}

void PaymentsManager::OnFailedPaymentItem(const IAP::Item& item, const std::string& error, Json eventData) const {
  eventData.Set("productId", item.productId);
  eventData.Set("payoutId", item.payoutId);
  eventData.Set("error", error);
  // Like store visits, failures go out under both names, whereas an attempt has just the longer
  // one.
  LogTelemetryEvent("hc_purchase_failed", eventData);
  LogTelemetryEvent("client_payments/hc_purchase_failed", eventData);
}

}  // namespace Hux::Zentro
