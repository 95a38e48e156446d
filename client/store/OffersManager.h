#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "client/ui/widgets/ImageUtils.h"

namespace Hux {
class WindowInfo;
struct WindowLayer;
}  // namespace Hux
namespace Hux::IAP {
class Item;
}
namespace Hux::Zentro {
class EventedPaymentsListener;
class Offer;
class OffersManager;  // declared here, because otherwise Hub.h would refer to the class below
}  // namespace Hux::Zentro
struct BuildingData;

// Shows the offers that Hux::Zentro::OffersManager holds: in the store, and as popups that match what the player is
// doing. Also tells the player how their purchases for real money ended. Locations and triggers are named as in the
// data of the offers, such as "region" and "add_builder".
class OffersManager {
 public:
  using Offer = std::shared_ptr<const Hux::Zentro::Offer>;
  using Offers = std::vector<Offer>;
  using Rewards = std::vector<Hux::Zentro::RedeemerItem>;

  static void Init();                                // call when the home region is ready
  static void EnableOffersListener(bool isEnabled);  // false: the results of purchases are shown later

  static void MaybeShowOfferForLocation(std::string_view location);
  static void MaybeShowOfferForTrigger(std::string_view trigger);  // requests and shows a matching offer

  static void ShowOffer(const std::string& name);  // opens the popup of an offer, for links that lead to it

  // ---- For the store
  static Offers GetStoreOfferList();                            // empty while offers are switched off
  static Offers GetDailyDealsOfferList();                       // empty while offers are switched off
  static bool CanAffordOffer(const Hux::Zentro::Offer& offer);  // always true for real money
  static bool CanAffordCost(const Hux::Zentro::RedeemerItem& cost);
  static void ShowOfferRewards(const Rewards& rewards, const Hux::Action<bool>& callback = {});
  // Fetches offers and payouts, and calls back when both have arrived or after 10 seconds.
  static void RefreshOffers(const Hux::Action<>& callback = {});

  // Events of purchases for real money; null if there is no service for them.
  static Hux::Zentro::EventedPaymentsListener* PaymentEvents();

  // ---- For developers
  static void ActivateOffer(const std::string& offerId);
  static bool IsOfferActive(std::string_view offerId);

 private:
  static void ListenToPayments();
  static void EndSpinner();
  static void OnIAPFailed(const std::string& error, bool duringVerify);
  static void OnIAPTimeout(const std::string& error);
  static void OnIAPSucceeded(const std::shared_ptr<const Hux::IAP::Item>& item, const Rewards& rewards);
  static void OnIAPOffersFetched();
  static void OnDisconnected(const std::string&) {
    isPopupQueued_ = false;  // the queued popup ended with the session
    EndSpinner();
  }
  static void ReportEndedPurchases();
  static void ShowFailure(const std::string& text);
  static void ShowRewards(const Rewards& rewards);
  static engine::Routine Refresh(Hux::Action<> callback);

  static void DisplayPopupOffer(const Offer& offer, const std::string& location);
  static void PreloadOfferKeyart(const Hux::Zentro::Offer& offer, const ImageUtils::Loaded& callback);
  static void UnloadOfferKeyart(const Hux::Zentro::Offer& offer);
  static void SpawnOfferPopup(const Offer& offer, const std::string& location, const Hux::Action<>& done);
  static void MaybeShowOfferBetweenWindows();

  static void OnOffersUpdated();
  static void OnWindowClosed(std::shared_ptr<Hux::WindowInfo> info);
  static void OnWindowStackChanged(const Hux::WindowLayer* layer);
  static void OnBuildingFinalized(const std::shared_ptr<BuildingData>& building);

  static inline bool isListenerEnabled_ = false;
  static inline int payoutFetches_ = 0;
  static inline std::string pendingTrigger_;    // last trigger, until a matching offer has arrived; empty: none
  static inline std::string lastClosedWindow_;  // name of the last popup that closed
  static inline bool isPopupQueued_ = false;
};
