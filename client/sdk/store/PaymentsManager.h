#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/goods/RedeemerItem.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"
#include "client/sdk/store/iap/Metadata.h"
#include "client/sdk/store/iap/Transaction.h"
#include "client/sdk/store/PaymentsAPI.h"
#include "client/sdk/store/PaymentsConfig.h"
#include "client/sdk/store/PaymentsTab.h"
#include "client/sdk/store/SavedPaymentPrefs.h"

namespace Hux::IAP {
class Manager;
}

namespace Hux::Zentro {

struct PayoutSale;

// Sells the backend's payouts for real money. Players receive what they have paid for exactly once, whatever fails in
// between: a receipt stays open in the device's app store, which reports it repeatedly until the backend has granted
// the goods.
//
//   card tapped  → PurchaseOffer → allowed? (backend) → payment (app store) → receipt
//   any receipt  → verified (backend, with retries) → goods granted → receipt closed (app store)
//
// PaymentsConfig::Listener is notified of the results.
class PaymentsManager : public SubSystem, public Updatable {
 public:
  using Item = std::shared_ptr<const IAP::Item>;
  using Items = std::vector<Item>;

  // Notified whenever the app store has listed the payouts.
  class IExternalPayoutSource {
   public:
    virtual ~IExternalPayoutSource() = default;
    virtual void OnPayouts(const Items& payouts) = 0;
  };

  PaymentsManager();
  ~PaymentsManager() override;

  const PaymentsConfig& Config() const { return _config; }
  SavedPaymentPrefs PaymentPrefs;

  // ---- Catalog
  const Items& Payouts() const { return _enumeratedPayouts; }  // including hidden ones
  Item GetPayoutItem(std::int32_t payoutId) const;             // null if it is not for sale
  const std::vector<PaymentsTab>& Tabs() const { return _tabs; }
  std::vector<PaymentsTab> VisibleTabs() const;
  const PaymentsTab* GetPaymentTab(std::string_view id) const;  // `id` needs spaces for underscores; null if not found
  Items GetItemsForTab(const PaymentsTab& tab) const;
  Items GetItemsForTab(std::string_view tabId) const;  // all visible items if there is no such tab
  const PayoutSale* Sale() const { return _sale.get(); }
  const std::vector<RedeemerItem>& BonusItems() const { return _bonusItems; }
  bool PayoutsContainRedeemer(const RedeemerItem& candidate) const;
  template <class T>
  std::shared_ptr<const T> GetMetadata(std::string_view name = {}) const {
    return _metadatas.Get<T>(name);
  }
  void FetchPayouts();
  void AddExternalPayoutSource(IExternalPayoutSource& source);  // adding it again moves it to the end
  void RemoveExternalPayoutSource(IExternalPayoutSource& source) { std::erase(_externalSources, &source); }

  // ---- Buying
  void PurchaseOffer(const Item& item);  // ignored while another purchase is under way
  bool IsPurchasing() const;             // also true while a new receipt is verified; store cards have to wait
  bool IsVerifying() const;
  void AddBadTransaction(const IAP::Transaction& transaction = {}) { _verify.push_back({transaction}); }
  bool ShouldIgnoreError(std::int32_t code, const std::string& domain) const;

  // ---- Telemetry
  void LogTelemetryEvent(const std::string& eventName, Json eventData = Json::Table()) const;
  void OnEnterPaymentStore(const Json& eventData = Json::Table()) const;
  void OnPaymentAttempt(const IAP::Item& item, Json eventData = Json::Table()) const;
  void OnFailedPaymentItem(const IAP::Item& item, const std::string& error, Json eventData = Json::Table()) const;

  // ---- For the hub
  void Initialize(const Zentro::Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void Update() override;

 private:
  // A receipt for the backend to verify. It stays in the queue until the app store can close it, or the backend wants
  // no further attempt.
  struct Receipt {
    IAP::Transaction transaction;
    bool isSent = false;            // the backend is verifying it
    bool isPlayerInformed = false;  // the player has been told about the delay
    std::int32_t missedIn = 0;      // value of `_enumerations` when its payout was missing; 0: it never was
  };
  struct Visibility {
    struct Update {
      std::int32_t pid = -1;
      bool show = false;
      static void describe(auto& type) { Fields<&Update::pid, &Update::show>(type); }
    };
    std::vector<Update> updates;
    static void describe(auto& type) { Fields<&Visibility::updates>(type); }
  };
  using Rewards = std::vector<RedeemerItem>;

  // Catalog
  void OnCatalogChanged(const Json&) { FetchPayouts(); }
  void ClearCatalogue();
  void OnPayouts(const Json& reply);
  void OnEnumerate();
  void setupOffersFetchedAfter();
  void OnVisibility(const Visibility& visibility);
  void OnProviderInitComplete(bool success);
  void OnPromoChecked(const std::string& answer);

  // Purchases
  bool IsPurchaseInProgress() const;
  Coroutines::Routine Purchase(Item item);
  void OnCheckPayout(const Item& item, const std::string& error, const Json& reply);
  void OnPurchaseFailed(const std::string& error);
  void OnPurchaseCanceled();
  void OnPurchasePending(const std::string& orderId, std::int64_t timestamp);

  // Receipts
  void OnVerify(const IAP::Transaction& transaction);
  bool IsFromAnotherPlayer(const IAP::Transaction& transaction) const;
  std::vector<Receipt>::iterator FindReceipt(const std::string& transactionId);
  std::int32_t FindPayoutId(const IAP::Transaction& transaction);
  Item GuessPayout(const std::string& productId) const;
  void VerifyPayout(Receipt& receipt);
  void OnVerifyPayout(const Item& item, const std::string& transactionId, const std::string& error, const Json& reply);
  void Complete(std::vector<Receipt>::iterator receipt);
  void ScheduleRetry(std::vector<Receipt>::iterator receipt, const std::string& error, const Json& reply);
  Coroutines::Routine HandlePurchaseSuceeded(Item item, Rewards rewards, std::string transactionId);
  Coroutines::Routine HandlePurchaseFailed(std::string error);
  Coroutines::Routine WaitForSaves(std::string operation);

  PaymentsConfig _config;
  std::optional<PaymentsAPI> _api;
  std::unique_ptr<IAP::Manager> _iapManager;

  std::vector<PaymentsTab> _tabs;
  std::unique_ptr<PayoutSale> _sale;
  std::vector<RedeemerItem> _bonusItems;
  IAP::Metadata _metadatas;
  std::vector<std::shared_ptr<IAP::Item>> _toBeEnumerated;  // all that the backend offers; the app store may lack some
  Items _enumeratedPayouts;
  std::int32_t _enumerations = 0;  // how often the app store has listed the payouts since the game started
  bool _enumerated = false;        // the app store has answered since the backend's last response
  std::vector<IExternalPayoutSource*> _externalSources;
  std::int32_t _offersFetchedAfter = 0, _fetchAfter = 0;  // times to show more items, and to fetch again; 0: never

  std::string _externalId;  // identifies the player to the app store
  std::optional<bool> _promoEligible;
  bool _isPurchasingAlwaysFalse = false, _isVerifyingAlwaysFalse = false;
  std::int32_t _validVerifyCount = 3;  // after this many attempts, a receipt no longer blocks purchases

  bool PurchasingInProgress = false;  // the backend is checking whether the player may buy
  bool _isAppStorePending = false;    // the app store was asked for a purchase, and has not answered yet
  bool _isReadyForReceipts = false;
  std::vector<Receipt> _verify;
  // IDs of the receipts closed since the game started. If the app store reports one again, it is closed again, but
  // grants nothing.
  std::set<std::string> _completed;
  std::set<std::string> _refused;  // receipts that the backend doesn't want again in this session
};

}  // namespace Hux::Zentro
