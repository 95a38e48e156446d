#pragma once

#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/store/Offer.h"
#include "client/sdk/store/PaymentsListener.h"

namespace Hux::Zentro {

struct OffersConfig;

// Holds the offers for this player, and buys them:
//
//   Hub::Find<OffersManager>()->AcceptOffer(offer->OfferName, offer->OnSale(), {this, &OfferCard::OnBought}, true);
//
// The backend decides whether lists are sorted by priority or stay in order of arrival. ::OffersManager shows the
// offers to the player.
class OffersManager : public SubSystem, public PaymentsListener {
 public:
  using OfferPtr = std::shared_ptr<const Offer>;
  using OfferList = std::vector<OfferPtr>;
  using Rewards = std::vector<RedeemerItem>;

  Action<> OnOffersUpdated;  // an offer was added or bought
  std::string cdn;           // base URL of the offers' images

  OfferPtr GetOffer(std::string_view name) const;                // null if there is none
  OfferList GetOffers() const;                                   // all, valid or not
  OfferList GetOffers(std::string_view location) const;          // the valid ones for this location
  OfferList GetTriggeredOffers(std::string_view trigger) const;  // the valid ones for this trigger
  OfferList GetImmediateOffers(std::string_view location);  // valid ones that the backend has pushed, each only once
  std::set<std::int32_t> GetOfferPayoutIdsSet() const;
  std::set<std::int32_t> GetOfferPayoutIdsSet(std::string_view location) const;

  void Fetch(Action<bool> callback = {});
  void TriggerOffers(std::string_view trigger);  // new offers arrive as push messages
  void ManualTriggerOffers();

  // The callback receives an error and the player's rewards. For real money, this only starts the purchase, and both
  // are empty; the PaymentsListener gets the result. If the player can't pay, the error is "nsf" or, with
  // `translateNSF`, a text about what is missing.
  void AcceptOffer(const std::string& offerName, bool useSale, Action<const std::string&, const Rewards&> callback,
                   bool translateNSF);
  void DeclineOffer(const std::string& offerName, Action<const std::string&> callback);

  // ---- As the listener of the PaymentsManager
  void OnOffersFetched() override;  // removes the offers whose payouts are gone
  void OnOfferPurchaseFailed(const std::string&, bool) override {}
  void OnOfferPurchaseSuceeded(const Item&, const Rewards&) override {}
  void OnOfferPurchaseCanceled() override {}
  void OnOfferPurchaseTimeout(const std::string&) override {}

  // ---- For the hub
  OffersManager();
  void Initialize(const Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;

 private:
  using MutableOffers = std::vector<std::shared_ptr<Offer>>;

  template <class Condition>
  OfferList FilterOffers(Condition condition) const;
  MutableOffers::iterator Find(std::string_view name);
  void UpdateFrom(const Json& data);
  void Sanitize();
  void OnActivated(const Json& payload);
  void OnPurchased(const Json&) { Sanitize(); }

  const OffersConfig* _config = nullptr;
  MutableOffers _offers;  // in order of arrival
  std::string _orderType = "Random";
};

}  // namespace Hux::Zentro
