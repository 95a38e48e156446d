#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"

namespace Hux::IAP {
class Item;
}

namespace Hux::Zentro {

struct RedeemerItem;

// Hears what is for sale, and how each purchase ends. Errors are texts for the player, or their ids.
class PaymentsListener {
 public:
  using Item = std::shared_ptr<const IAP::Item>;
  using Rewards = std::vector<RedeemerItem>;

  virtual ~PaymentsListener() = default;
  virtual void OnOffersFetched() = 0;
  virtual void OnOfferPurchaseFailed(const std::string& error, bool duringVerify) = 0;
  virtual void OnOfferPurchaseSuceeded(const Item& item, const Rewards& redeems) = 0;
  virtual void OnOfferPurchaseCanceled() = 0;                       // by the player, or he will pay later
  virtual void OnOfferPurchasePending() = 0;                        // he will: told after it was cancelled
  virtual void OnOfferPurchaseTimeout(const std::string& error) = 0;  // the outcome follows all the same
};

// Tells whoever has subscribed.
class EventedPaymentsListener : public PaymentsListener {
 public:
  Action<> OffersFetched;
  Action<const std::string&, bool> OfferPurchaseFailed;
  Action<const Item&, const Rewards&> OfferPurchaseSuceeded;
  Action<> OfferPurchaseCanceled;
  Action<> OfferPurchasePending;
  Action<const std::string&> OfferPurchaseTimeout;

  void OnOffersFetched() override;
  void OnOfferPurchaseFailed(const std::string& error, bool duringVerify) override;
  void OnOfferPurchaseSuceeded(const Item& item, const Rewards& redeems) override;
  void OnOfferPurchaseCanceled() override;
  void OnOfferPurchasePending() override;
  void OnOfferPurchaseTimeout(const std::string& error) override;
};

// Also tells every object of the scene, by messages that have the names of these methods.
class DefaultPaymentsListener : public EventedPaymentsListener {
 public:
  using Purchase = std::pair<Item, Rewards>;  // what goes with the message of a success

  void OnOffersFetched() override;
  void OnOfferPurchaseFailed(const std::string& error, bool duringVerify) override;
  void OnOfferPurchaseSuceeded(const Item& item, const Rewards& redeems) override;
  void OnOfferPurchaseCanceled() override;
};

}  // namespace Hux::Zentro
