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
class OffersManager;  // known before the one below, or the hub would take that for its own
}  // namespace Hux::Zentro
struct BuildingData;

// Shows the offers that Hux::Zentro's manager of this name holds: in the store, and by themselves when they suit what
// the player does. It also tells him how his purchases for real money ended. Places and deeds go by the names that
// offers know, such as "region" and "add_builder".
class OffersManager {
 public:
  using Offer = std::shared_ptr<const Hux::Zentro::Offer>;
  using Offers = std::vector<Offer>;
  using Rewards = std::vector<Hux::Zentro::RedeemerItem>;

  static void Init();                                // the home region is ready
  static void EnableOffersListener(bool isEnabled);  // whether rewards and errors show at once, or at the next Init

  static void MaybeShowOfferForLocation(std::string_view location);
  static void MaybeShowOfferForTrigger(std::string_view trigger);  // the backend may have an offer for it
  static void WaitAfterDefeat();  // those that nobody has asked for: the player is not in the mood

  static void ShowOffer(const std::string& name);  // whoever follows a link to it

  // ---- For the store. The lists are empty while offers are switched off.
  static Offers GetStoreOfferList();
  static Offers GetDailyDealsOfferList();
  static bool CanAffordOffer(const Hux::Zentro::Offer& offer);  // always, when it is for real money
  static bool CanAffordCost(const Hux::Zentro::RedeemerItem& cost);
  static void ShowOfferRewards(const Rewards& rewards, const Hux::Action<bool>& callback = {});
  static void RefreshOffers(const Hux::Action<>& callback = {});  // it hears when offers and payouts are up to date

  // Tells how purchases for real money end; null where nobody does.
  static Hux::Zentro::EventedPaymentsListener* PaymentEvents();

  // ---- For developers
  static void ActivateOffer(const std::string& offerId);
  static bool IsOfferActive(std::string_view offerId);

 private:
  static void ListenToPayments();
  static void EndSpinner();
  static void OnIAPFailed(const std::string& error, bool duringVerify);
  static void OnIAPSucceeded(const std::shared_ptr<const Hux::IAP::Item>& item, const Rewards& rewards);
  static void OnIAPOffersFetched();
  static void OnDisconnected(const std::string&) {
    isPopupQueued_ = false;  // it went with the session
    EndSpinner();
  }
  static void TellWhatIsStored();
  static void TellOfFailure(const std::string& text);
  static void TellOfRewards(const Rewards& rewards);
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

  static inline bool isTelling_ = false;
  static inline int payoutFetches_ = 0;
  static inline std::string pendingTrigger_;    // that no offer has come for yet
  static inline std::string lastClosedWindow_;  // of the popups
  static inline bool isPopupQueued_ = false;
};
