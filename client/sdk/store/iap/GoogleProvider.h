#pragma once

#include <deque>
#include <memory>
#include <string>
#include <string_view>

#include "client/sdk/store/iap/Provider.h"

namespace Hux::IAP::Internal {

// Google Play. The store does one thing at a time, so requests wait in a queue of jobs. Each job ends only with its own
// answer, because receipts of earlier purchases may arrive at any time.
class GoogleProvider : public Provider {
 public:
  static GoogleProvider& Create(Config config);

  std::string_view Name() const override { return "googleapp"; }
  bool IsPurchasing() const override { return PurchaseInProgress; }
  void PurchaseItem(const std::shared_ptr<const Item>& item) override;
  void Enumerate(const engine::Json& providerData, const Items& items) override;
  void Complete(const Transaction& transaction) override;
  void ReadyForReceipts() override;
  void CheckPromoEligible(const Action<const std::string&>& callback) override;

  // Messages from the store.
  void OnInitComplete(const std::string& isReady);
  void OnIAPSupported(const std::string& products);
  void OnIAPUnsupported();
  void OnPurchasesUpdated(const std::string& update);
  void OnItemPurchased(const std::string& purchase);
  void OnItemPurchaseComplete();
  void OnItemPurchaseCanceled();
  void OnItemPurchaseFailed(const std::string& error);
  void OnItemPurchasePending(const std::string& purchase);
  void OnCheckPromoComplete(const std::string& result);
  static void describe(auto& type) {
    type.method("OnInitComplete", &GoogleProvider::OnInitComplete);
    type.method("OnIAPSupported", &GoogleProvider::OnIAPSupported);
    type.method("OnIAPUnsupported", &GoogleProvider::OnIAPUnsupported);
    type.method("OnPurchasesUpdated", &GoogleProvider::OnPurchasesUpdated);
    type.method("OnItemPurchased", &GoogleProvider::OnItemPurchased);
    type.method("OnItemPurchaseComplete", &GoogleProvider::OnItemPurchaseComplete);
    type.method("OnItemPurchaseCanceled", &GoogleProvider::OnItemPurchaseCanceled);
    type.method("OnItemPurchaseFailed", &GoogleProvider::OnItemPurchaseFailed);
    type.method("OnItemPurchasePending", &GoogleProvider::OnItemPurchasePending);
    type.method("OnCheckPromoComplete", &GoogleProvider::OnCheckPromoComplete);
  }

 private:
  enum class JobName { Init, Enumerate, PurchaseItem, Transaction };
  struct Job {
    JobName Name;
    Action<> Fn;
  };
  void _Run(JobName name, Action<> job);
  void _RunNext();
  void _Done(JobName name);                        // does nothing while another job is running
  engine::Routine EndJobAfterTimeout(int number);  // ends a job that gets no answer

  std::deque<Job> _jobs;  // the first one may be under way
  bool _running = false;
  int _jobNumber = 0;  // number of the latest job with a timeout
  Items _items;
  std::shared_ptr<const Item> _requestedItem;
  Transaction _complete;
  bool _supported = false;
  bool PurchaseInProgress = false;
  Action<const std::string&> _checkPromoCallback;
};

}  // namespace Hux::IAP::Internal
