#pragma once

#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/store/Offer.h"

namespace Hux::Zentro {

struct OffersConfig;

// Holds the offers made to this player, and buys them:
//
//   Hub::Find<OffersManager>()->AcceptOffer(offer->OfferName, offer->OnSale(), {this, &OfferCard::OnBought}, true);
//
// Lists are in the order in which the backend wants them shown. The global OffersManager shows offers.
class OffersManager : public SubSystem {
 public:
  using OfferPtr = std::shared_ptr<const Offer>;
  using OfferList = std::vector<OfferPtr>;
  using Rewards = std::vector<RedeemerItem>;

  Action<> OnOffersUpdated;  // one has come, or was bought
  std::string cdn;           // below which their pictures lie

  OfferPtr GetOffer(std::string_view name) const;                // or null
  OfferList GetOffers() const;                                   // all, valid or not
  OfferList GetOffers(std::string_view location) const;          // the valid ones for it
  OfferList GetTriggeredOffers(std::string_view trigger) const;  // likewise
  OfferList GetImmediateOffers(std::string_view location);       // likewise, those that came unasked; each once
  std::set<std::int32_t> GetOfferPayoutIdsSet() const;

  void Fetch(Action<bool> callback = {});
  void TriggerOffers(std::string_view trigger);  // what the backend then offers comes as a push
  void ManualTriggerOffers();

  // The callback hears an error and what the player got. For real money the purchase only begins, and both are empty:
  // the payments' listener hears of its end. `translateNSF`: who has too little hears what he lacks, in place of "nsf".
  void AcceptOffer(const std::string& offerName, bool useSale, Action<const std::string&, const Rewards&> callback,
                   bool translateNSF);
  void DeclineOffer(const std::string& offerName, Action<const std::string&> callback);

  // ---- For the hub
  OffersManager();
  void Initialize(const Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;

 private:
  using Own = std::vector<std::shared_ptr<Offer>>;

  template <class Condition>
  OfferList List(Condition condition) const;
  Own::iterator Find(std::string_view name);
  void Take(const Json& data);
  void Sanitize();
  void OnActivated(const Json& payload);
  void OnPurchased(const Json&) { Sanitize(); }

  const OffersConfig* _config = nullptr;
  Own _offers;  // in the order in which they came
  std::string _orderType = "Random";
};

}  // namespace Hux::Zentro
