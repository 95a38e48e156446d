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

// Sells what costs real money, the backend's payouts. Who has paid gets his goods exactly once, whatever breaks in
// between: a receipt stays open in the device's shop until the backend has given the goods, and comes again until then.
//
//   card taps    → PurchaseOffer → may he? (backend) → he pays (shop) → a receipt
//   any receipt  → what did he buy? (backend, again and again) → the goods are given → the shop closes it
//
// PaymentsConfig::Listener hears what comes of it.
class PaymentsManager : public SubSystem, public Updatable {
 public:
  using Item = std::shared_ptr<const IAP::Item>;
  using Items = std::vector<Item>;

  // Hears what is for sale whenever the shop has told it.
  class IExternalPayoutSource {
   public:
    virtual ~IExternalPayoutSource() = default;
    virtual void OnPayouts(const Items& payouts) = 0;
  };

  PaymentsManager();
  ~PaymentsManager() override;

  const PaymentsConfig& Config() const { return _config; }
  SavedPaymentPrefs PaymentPrefs;

  // ---- What is for sale
  const Items& Payouts() const { return _enumeratedPayouts; }  // also what is not shown
  Item GetPayoutItem(std::int32_t payoutId) const;             // null when it is not for sale
  const std::vector<PaymentsTab>& Tabs() const { return _tabs; }
  std::vector<PaymentsTab> VisibleTabs() const;
  const PaymentsTab* GetPaymentTab(std::string_view id) const;  // with blanks for the underscores of its id
  Items GetItemsForTab(const PaymentsTab& tab) const;
  Items GetItemsForTab(std::string_view tabId) const;  // all that are shown when there is no such tab
  const PayoutSale* Sale() const { return _sale.get(); }
  const std::vector<RedeemerItem>& BonusItems() const { return _bonusItems; }
  bool PayoutsContainRedeemer(const RedeemerItem& candidate) const;
  template <class T>
  std::shared_ptr<const T> GetMetadata(std::string_view name = {}) const {
    return _metadatas.Get<T>(name);
  }
  void FetchPayouts();
  void AddExternalPayoutSource(IExternalPayoutSource& source);  // once more puts it last
  void RemoveExternalPayoutSource(IExternalPayoutSource& source) { std::erase(_externalSources, &source); }

  // ---- Buying
  void PurchaseOffer(const Item& item);  // nothing happens while another purchase is under way
  bool IsPurchasing() const;             // or a receipt is new: cards wait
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
  // It is in the queue until the shop can close it, or the backend wants to hear no more of it.
  struct Receipt {
    IAP::Transaction transaction;
    bool isSent = false;        // the backend looks at it
    bool isTold = false;        // the player knows that it takes longer
    std::int32_t missedIn = 0;  // the enumeration that did not have its payout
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

  // What is for sale
  void OnNews(const Json&) { FetchPayouts(); }
  void ClearCatalogue();
  void OnPayouts(const Json& reply);
  void OnEnumerate();
  void setupOffersFetchedAfter();
  void OnVisibility(const Visibility& visibility);
  void OnProviderInitComplete(bool success);
  void OnPromoChecked(const std::string& answer);

  // A purchase
  bool IsUnderWay() const;
  Coroutines::Routine Purchase(Item item);
  void OnCheckPayout(const Item& item, const std::string& error, const Json& reply);
  void OnPurchaseFailed(const std::string& error);
  void OnPurchaseCanceled();
  void OnPurchasePending(const std::string& orderId, std::int64_t timestamp);

  // A receipt
  void OnVerify(const IAP::Transaction& transaction);
  bool IsOfAnother(const IAP::Transaction& transaction) const;
  std::vector<Receipt>::iterator FindReceipt(const std::string& transactionId);
  std::int32_t PayoutIdOf(const IAP::Transaction& transaction);
  Item GuessPayout(const std::string& productId) const;
  void VerifyPayout(Receipt& receipt);
  void OnVerifyPayout(const Item& item, const std::string& transactionId, const std::string& error, const Json& reply);
  void Complete(std::vector<Receipt>::iterator receipt);
  void TryAgain(std::vector<Receipt>::iterator receipt, const std::string& error, const Json& reply);
  Coroutines::Routine HandlePurchaseSuceeded(Item item, Rewards rewards, std::string transactionId);
  Coroutines::Routine HandlePurchaseFailed(std::string error);
  Coroutines::Routine WaitForSaves(std::string outcome);

  PaymentsConfig _config;
  std::optional<PaymentsAPI> _api;
  std::unique_ptr<IAP::Manager> _iapManager;

  std::vector<PaymentsTab> _tabs;
  std::unique_ptr<PayoutSale> _sale;
  std::vector<RedeemerItem> _bonusItems;
  IAP::Metadata _metadatas;
  std::vector<std::shared_ptr<IAP::Item>> _toBeEnumerated;  // all that the backend offers; the shop may lack some
  Items _enumeratedPayouts;
  std::int32_t _enumerations = 0;  // of this run
  bool _enumerated = false;        // the shop has answered since the last reply
  std::vector<IExternalPayoutSource*> _externalSources;
  std::int32_t _offersFetchedAfter = 0, _fetchAfter = 0;  // when something else is shown, and to be asked for; 0: never

  std::string _externalId;  // of the player, for the shop
  std::optional<bool> _promoEligible;
  bool _isPurchasingAlwaysFalse = false, _isVerifyingAlwaysFalse = false;
  std::int32_t _validVerifyCount = 3;  // after so many attempts a receipt keeps nobody from buying

  bool PurchasingInProgress = false;  // the backend is asked whether he may
  bool _isShopAsked = false;          // and then the shop, which has not answered yet
  bool _isReadyForReceipts = false;
  std::vector<Receipt> _verify;
  std::set<std::string> _completed;  // receipts of this run. One that comes again is only closed again
  std::set<std::string> _refused;    // of this session: the backend wants to hear no more of them
};

}  // namespace Hux::Zentro
