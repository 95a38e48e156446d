#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/core/runtime/Action.h"

namespace Hux::IAP {
class Item;
}

namespace Hux::Zentro {

struct RedeemerItem;

// Notified when the payouts change, and of each purchase's result. Errors are texts for the player, or text IDs.
class PaymentsListener {
 public:
  using Item = std::shared_ptr<const IAP::Item>;
  using Rewards = std::vector<RedeemerItem>;

  virtual ~PaymentsListener() = default;
  virtual void OnOffersFetched() = 0;
  virtual void OnOfferPurchaseFailed(const std::string& error, bool duringVerify) = 0;
  virtual void OnOfferPurchaseSuceeded(const Item& item, const Rewards& redeems) = 0;
  virtual void OnOfferPurchaseCanceled() = 0;                         // the player canceled it, or will pay later
  virtual void OnOfferPurchaseTimeout(const std::string& error) = 0;  // the actual result still follows
};

// Forwards the calls to subscribers.
class EventedPaymentsListener : public PaymentsListener {
 public:
  Action<> OffersFetched;
  Action<const std::string&, bool> OfferPurchaseFailed;
  Action<const Item&, const Rewards&> OfferPurchaseSuceeded;
  Action<> OfferPurchaseCanceled;
  Action<const std::string&> OfferPurchaseTimeout;

  void OnOffersFetched() override;
  void OnOfferPurchaseFailed(const std::string& error, bool duringVerify) override;
  void OnOfferPurchaseSuceeded(const Item& item, const Rewards& redeems) override;
  void OnOfferPurchaseCanceled() override;
  void OnOfferPurchaseTimeout(const std::string& error) override;
};

// Also broadcasts the calls below to all scene objects, as messages named after the methods.
class DefaultPaymentsListener : public EventedPaymentsListener {
 public:
  using Purchase = std::pair<Item, Rewards>;  // argument of the message about a success

  void OnOffersFetched() override;
  void OnOfferPurchaseFailed(const std::string& error, bool duringVerify) override;
  void OnOfferPurchaseSuceeded(const Item& item, const Rewards& redeems) override;
  void OnOfferPurchaseCanceled() override;
};

}  // namespace Hux::Zentro
