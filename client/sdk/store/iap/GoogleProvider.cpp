/*
 * Turns requests into jobs that run one at a time and turns the store's messages into calls of the
 * config's callbacks. A request enters through _Run, and _RunNext starts it when nothing else is
 * running. The matching message handler notifies the game and then calls _Done, which starts the
 * next job. A timeout stands in for a missing answer, except for purchases. Receipts may also
 * arrive without a request, so OnItemPurchased checks whether the current purchase is meant.
 */
#include "client/sdk/store/iap/GoogleProvider.h"

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/sdk/store/iap/BillingBridge.h"
#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"

namespace Hux::IAP::Internal {

using engine::Json;
using engine::NotifyAll;

REGISTER_CLASS(GoogleProvider, engine::Component, "IAPGoogleProvider");

static void CallGoogle(std::string_view method, const std::vector<Json>& arguments = {}) {
  BillingBridge::Instance().Call(BillingBridge::kGoogle, method, arguments);
}

GoogleProvider& GoogleProvider::Create(Config config) {
  // The component must sit on the object with this name, because the store addresses its messages
  // to it. Init is the first job, so requests made right after creation wait behind it.
  auto& provider = CreateOn<GoogleProvider>(BillingBridge::kGoogleObject, std::move(config));
  provider._Run(JobName::Init, [&provider] { CallGoogle("Init", {provider._config.PublicKey, true}); });
  return provider;
}

// ---- Requests

void GoogleProvider::Enumerate(const Json&, const Items& items) {
  _Run(JobName::Enumerate, [this, items] {
    // Assigned when the job starts, not when it is queued, so that the answer to an earlier
    // Enumerate still fills in its own items.
    _items = items;
    CallGoogle("Enumerate", {JoinIds(items)});
  });
}

void GoogleProvider::PurchaseItem(const std::shared_ptr<const Item>& item) {
  PurchaseInProgress = true;  // set even while earlier jobs are still running
  _Run(JobName::PurchaseItem, [this, item] {
    // Tested when the job runs, because an Enumerate queued before it may still change _supported.
    // The failure handler also ends this job.
    if (!_supported) return OnItemPurchaseFailed("ID_ZENTRO_IAP_GOOGLE_ERROR_ACCOUNT");
    _requestedItem = item;
    // Set again because the end of an earlier purchase may have cleared it while this one was
    // waiting.
    PurchaseInProgress = true;
    engine::log::Info("[GoogleIAP] PurchaseItem: {}", item->productId);
    const char* kind = item->type == ItemType::Subscription ? "subs" : "inapp";
    CallGoogle("PurchaseItem", {item->productId, kind, item->developerPayload});
  });
}

void GoogleProvider::Complete(const Transaction& transaction) {
  _Run(JobName::Transaction, [this, transaction] {
    // The store's answer carries no arguments, so OnItemPurchaseComplete takes the transaction
    // from here.
    _complete = transaction;
    CallGoogle("CompletePurchase", {transaction.payload, transaction.signature});
  });
}

void GoogleProvider::ReadyForReceipts() { NotifyAll("GoogleProvider.OnReadyForReceipts", _config.OnReadyForReceipts); }

void GoogleProvider::CheckPromoEligible(const Action<const std::string&>& callback) {
  // This request bypasses the queue. A second call before the answer replaces the first callback.
  _checkPromoCallback = callback;
  CallGoogle("CheckPromoEligible");
}

// ---- Job queue

void GoogleProvider::_Run(JobName name, Action<> job) {
  _jobs.push_back({name, std::move(job)});
  _RunNext();
}

void GoogleProvider::_RunNext() {
  if (_jobs.empty()) return;
  const std::string_view name = engine::EnumName(_jobs.front().Name);
  if (_running) return engine::log::Info("[GoogleIAP] Already running a IAP job, waiting for {}", name);
  engine::log::Info("[GoogleIAP] Running job {}", name);
  _running = true;
  // A copy, because the job may end itself while it runs, as a purchase does without a supported
  // store. _Done then removes the queue's entry, which would destroy the function being executed.
  const Job job = _jobs.front();
  if (job.Name != JobName::PurchaseItem) StartRoutine(EndJobAfterTimeout(++_jobNumber));  // purchases may take long
  engine::Guarded("a job of GoogleProvider", [&] { job.Fn(); });
}

void GoogleProvider::_Done(JobName name) {
  // While _running is set, the queue's first entry is the job under way, so front() is valid here.
  // Late or unrequested answers stop at this test.
  if (!_running || _jobs.front().Name != name) return;
  engine::log::Info("[GoogleIAP] job {} done", engine::EnumName(name));
  _jobs.pop_front();
  // Must be cleared before _RunNext, which otherwise would only log that it is waiting.
  _running = false;
  _RunNext();
}

// Ends the job if the store hasn't answered in time. Otherwise, an unanswered request would block the queue.
engine::Routine GoogleProvider::EndJobAfterTimeout(int number) {
  constexpr float kJobTimeoutSeconds = 30;
  co_await engine::RealSeconds(kJobTimeoutSeconds);
  // A timer whose job has ended finds either an idle queue or, usually, a higher number.
  if (!_running || _jobNumber != number) co_return;
  switch (_jobs.front().Name) {
    // Init and Enumerate end through their negative answers, so the game's callbacks are called as
    // well.
    case JobName::Init: OnInitComplete("false"); break;
    case JobName::Enumerate: OnIAPUnsupported(); break;
    case JobName::Transaction: _Done(JobName::Transaction); break;  // the store sends the receipt again
    // Purchases take no number. If Enumerate was job 5 and a purchase follows it, the timer still
    // finds number 5 and gets here, where the purchase must go on.
    case JobName::PurchaseItem: break;
  }
}

// ---- Messages from the store

void GoogleProvider::OnInitComplete(const std::string& isReady) {
  engine::log::Info("[GoogleIAP] OnInitComplete: {}", isReady);
  NotifyAll("GoogleProvider.OnInitComplete", _config.OnInitComplete, isReady == "true");
  _Done(JobName::Init);
}

void GoogleProvider::OnIAPSupported(const std::string& products) {
  engine::log::Info("[GoogleIAP] OnIAPSupported: {}", products);
  _supported = true;
  // The factor turns millionths of a currency unit into hundredths, the unit of Item::cents:
  // 4990000 becomes 499.
  ReadPrices(_items, products, {"productId", "price", "price_currency_code", "price_amount_micros", 1e-4});
  NotifyAll("GoogleProvider.OnEnumerate", _config.OnEnumerate);
  _Done(JobName::Enumerate);
}

void GoogleProvider::OnIAPUnsupported() {
  engine::log::Info("[GoogleIAP] OnIAPUnsupported");
  _supported = false;
  SetAllValid(_items);
  // Called without a store too, so that a game waiting for the catalog can go on.
  NotifyAll("GoogleProvider.OnEnumerate", _config.OnEnumerate);
  _Done(JobName::Enumerate);
}

void GoogleProvider::OnPurchasesUpdated(const std::string& update) {
  engine::log::Info("[GoogleIAP] OnPurchasesUpdated: {}", update);
  // Enumerating again makes the store send its open receipts, including new ones. Before the first
  // Enumerate there are no items to ask for.
  if (!_items.empty()) Enumerate({}, _items);
}

void GoogleProvider::OnItemPurchased(const std::string& purchase) {
  const std::size_t end = purchase.rfind('|');  // the payload may contain this character, the signature can't
  // Without a separator, the whole text is the payload and the signature stays empty.
  const std::string payload = purchase.substr(0, end);
  const Json order = JSON::Parse(payload);
  engine::log::Info("[GoogleIAP] OnItemPurchased: {}", order["orderId"].Text());  // the receipt itself is secret
  const std::string_view developerPayload = order["developerPayload"].Text();
  // The developer payload tells apart payouts that share a product; the product id decides only if
  // the receipt has none.
  const bool isAwaited = PurchaseInProgress && _requestedItem &&
                         (developerPayload.empty() ? order["productId"].Text() == _requestedItem->productId
                                                   : developerPayload == _requestedItem->developerPayload);
  // Cleared before the receipt is passed on, so callbacks no longer see a purchase in progress.
  if (isAwaited) PurchaseInProgress = false;
  VerifyOrComplete({.transactionId = Dot::String("orderId", order),
                    .productId = Dot::String("productId", order),
                    .payload = payload,
                    .signature = end == std::string::npos ? "" : purchase.substr(end + 1)});
  // Comes last, so a Complete called during verification waits in the queue and starts here.
  if (isAwaited) _Done(JobName::PurchaseItem);
}

void GoogleProvider::OnItemPurchaseComplete() {
  engine::log::Info("[GoogleIAP] OnItemPurchaseComplete: {}", _complete.transactionId);
  // The callback must precede _Done, which may start the next Transaction job and overwrite
  // _complete.
  NotifyAll("GoogleProvider.OnCompleted", _config.OnCompleted, _complete);
  _Done(JobName::Transaction);
}

void GoogleProvider::OnItemPurchaseCanceled() {
  engine::log::Info("[GoogleIAP] OnItemPurchaseCanceled: {}", _requestedItem ? _requestedItem->productId : "");
  // Cleared before the callback, which may start a new purchase and set the flag again.
  PurchaseInProgress = false;
  NotifyAll("GoogleProvider.OnPurchaseCanceled", _config.OnPurchaseCanceled);
  _Done(JobName::PurchaseItem);
}

void GoogleProvider::OnItemPurchaseFailed(const std::string& error) {
  engine::log::Info("[GoogleIAP] OnItemPurchaseFailed: {}", error);
  PurchaseInProgress = false;
  NotifyAll("GoogleProvider.OnPurchaseFailed", _config.OnPurchaseFailed, error);
  _Done(JobName::PurchaseItem);
}

void GoogleProvider::OnItemPurchasePending(const std::string& purchase) {
  const Json order = JSON::Parse(purchase);
  engine::log::Info("[GoogleIAP] OnItemPurchasePending: {}", order["orderId"].Text());
  // The purchase ends here without a receipt. If one arrives later, it is handled as not awaited.
  PurchaseInProgress = false;
  NotifyAll("GoogleProvider.OnPurchasePending", _config.OnPurchasePending, Dot::String("orderId", order),
            Dot::Long("purchaseTime", order));
  _Done(JobName::PurchaseItem);
}

void GoogleProvider::OnCheckPromoComplete(const std::string& result) {
  engine::log::Info("[GoogleIAP] Check promo eligible: {}", result);
  NotifyAll("GoogleProvider.OnCheckPromoComplete", _checkPromoCallback, result);
}

}  // namespace Hux::IAP::Internal
