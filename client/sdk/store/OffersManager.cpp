/*
 * Keeps the player's offers in step with the backend and sends the player's decisions about them.
 * The list is filled from the login data or, failing that, by a request; pushes then add or
 * replace single offers, and sold-out ones are removed. Readers get new lists of shared pointers,
 * so what they hold stays valid when the manager replaces its own entries. Accepting an offer
 * takes one of two paths: the PaymentsManager for real money, or a request to the backend for the
 * rest.
 */
#include "client/sdk/store/OffersManager.h"

#include <algorithm>
#include <utility>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Telemetry.h"
#include "client/sdk/goods/RedeemerManager.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/Response.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/services/URLManager.h"
#include "client/sdk/store/iap/Item.h"
#include "client/sdk/store/PaymentsManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {
namespace {

// Sent with each request here, so that the backend knows which format this client expects.
constexpr int OffersAPIVersion = 1;

engine::Json TablesOf(const Offer::Items& items) {
  engine::Json tables = engine::Json::List();
  for (const RedeemerItem& item : items) tables.Append(item.toHashTable());
  return tables;
}

// The payout and price are added only if they can be found, so the event of a direct offer has
// just its name and type.
engine::Json EventData(const Offer& offer) {
  engine::Json data = engine::Json::Table({{"offer", offer.OfferName}, {"type", offer.OfferType}});
  if (const auto payout = offer.IAPCost()) {
    data.Set("iap_prodID", payout->productId);
    data.Set("iap_payoutID", payout->payoutId);
  }
  if (const auto pricings = offer.GamestorePricing(); !pricings.empty()) {
    data.Set("gs_cost", pricings.front().toHashTable());
  }
  return data;
}

}  // namespace

OffersManager::OffersManager() {
  // The handlers take different amounts from the push: an activation carries the new offer, while
  // a purchase merely makes the manager check its list again.
  On<Json>("offer-activated", &OffersManager::OnActivated);
  On<Json>("offer-purchased", &OffersManager::OnPurchased);
}

void OffersManager::Initialize(const Config& config) {
  // Keeps a pointer into the configuration, which must therefore outlive this manager.
  _config = &config.OffersConfig;
  if (!Hub().URLManager) return;
  Hub().URLManager->Register("/offers/:oid", [this](const URLRequest& request) {
    const std::string name = request.GetString("oid");
    // JumpToOffer is looked up when a link is opened, so it may be set after Initialize().
    if (!name.empty() && _config->JumpToOffer) _config->JumpToOffer(name);
  });
}

void OffersManager::Connect() {
  const Json& data = Hub().LoginManager->LoginData()["offers"];
  // The state changes only once the request is answered, so nobody sees a connected manager with a
  // list still on its way.
  if (!data.IsTable()) return Fetch([this](bool) { SetState(SubSystemState::Connected); });
  UpdateFrom(data);
  SetState(SubSystemState::Connected);
  engine::log::Info("OffersManager.Connect: Data retrieved via login data");
}

void OffersManager::Disconnect(bool) {
  // The offers belong to the player who was logged in. Cards that still hold an OfferPtr keep
  // their offer alive.
  _offers.clear();
  SetState(SubSystemState::Disconnected);
}

// ---- The offers

void OffersManager::Fetch(Action<bool> callback) {
  const auto onReply = [this, callback = std::move(callback)](const std::string& error, const Json& data) {
    if (error.empty()) {
      UpdateFrom(data);
    } else {
      engine::log::Error("OffersManager.Fetch: Failed with error: '{}'", error);
      FatalError(error);
    }
    // Runs after UpdateFrom(), so the caller already sees the new offers.
    if (callback) callback(error.empty());
  };
  Hub().ApiEndPoint()->Get("/offers/getLoginData", {{"api", OffersAPIVersion}}, InSession(onReply));
}

void OffersManager::UpdateFrom(const Json& data) {
  cdn = Dot::String("cdn", data);
  _orderType = Dot::String("orderType", data, "Random");
  const Json& offers = data["userOffers"];
  // A reply without a list changes the CDN and the order type but keeps the present offers. An
  // empty list, in contrast, removes them all.
  if (!offers.IsList()) return;
  // All objects are rebuilt from the tables, so DisplayOffer goes back to false for offers that
  // were pushed but not shown.
  _offers.clear();
  for (const Json& table : offers.Items()) {
    auto offer = std::make_shared<Offer>(table);
    // Find() and all lookups rely on unique names, so the first entry wins: A, B, A leaves A, B.
    if (Find(offer->OfferName) == _offers.end()) _offers.push_back(std::move(offer));
  }
  Sanitize();
}

void OffersManager::Sanitize() {
  // With one purchase allowed per activation and one made, 1 - 1 = 0 are left and the offer goes.
  // Expired offers stay in the list; IsValid() keeps them out of the lists by location and
  // trigger.
  std::erase_if(_offers, [](const std::shared_ptr<Offer>& offer) {
    const bool isSoldOut =
        offer->GetPurchasesLeftForThisActivation() < 1 || offer->mTotalPurchaseCount == offer->mMaxTotalBuys;
    if (isSoldOut) engine::log::Info("Removing offer after sanitize {}", offer->OfferName);
    return isSoldOut;
  });
}

void OffersManager::OnActivated(const Json& payload) {
  if (!payload.IsTable()) return;
  const auto offer = std::make_shared<Offer>(payload["result"]);
  auto* payments = Hub().PaymentsManager;
  // The offer stays invalid until its payout is known, so the payouts are requested as soon as it
  // arrives.
  if (payments && offer->OfferType == "IAP") payments->FetchPayouts();
  // Makes GetImmediateOffers() return the offer once.
  offer->DisplayOffer = true;
  // An offer with a known name is replaced in place, which keeps names unique and its position in
  // the order of arrival.
  const auto oldOffer = Find(offer->OfferName);
  if (oldOffer == _offers.end()) {
    _offers.push_back(offer);
  } else {
    *oldOffer = offer;
  }
  // An activation begins a new first round of popups. This must precede the notification, whose
  // listeners may ask CanShow().
  offer->SetupLocalStorage();
  engine::NotifyAll("OffersManager.OnOffersUpdated", OnOffersUpdated);
}

// The iterator is valid only until _offers next grows or shrinks, so don't keep it across a
// request.
OffersManager::MutableOffers::iterator OffersManager::Find(std::string_view name) {
  return std::ranges::find(_offers, name, [](const auto& offer) -> std::string_view { return offer->OfferName; });
}

OffersManager::OfferPtr OffersManager::GetOffer(std::string_view name) const {
  // The cast only lets this const method share Find(), which modifies nothing.
  const auto found = const_cast<OffersManager*>(this)->Find(name);
  return found == _offers.end() ? nullptr : *found;
}

// Copies the matching pointers, so callers can walk through the result while _offers changes. With
// "Priority", the stable sort keeps equal ones in order of arrival: A5, B1, C5 becomes B1, A5, C5.
// With any other order type nothing is sorted.
template <class Condition>
OffersManager::OfferList OffersManager::FilterOffers(Condition condition) const {
  OfferList offers;
  std::ranges::copy_if(_offers, std::back_inserter(offers), [&](const auto& offer) { return condition(*offer); });
  if (_orderType == "Priority") {
    std::ranges::stable_sort(offers, {}, [](const OfferPtr& offer) { return offer->Priority; });
  }
  return offers;
}

OffersManager::OfferList OffersManager::GetOffers() const {
  return FilterOffers([](const Offer&) { return true; });
}

OffersManager::OfferList OffersManager::GetOffers(std::string_view location) const {
  return FilterOffers(
      [&](const Offer& offer) { return engine::Contains(offer.Locations, location) && offer.IsValid(); });
}

OffersManager::OfferList OffersManager::GetTriggeredOffers(std::string_view trigger) const {
  return FilterOffers([&](const Offer& offer) { return engine::Contains(offer.Triggers, trigger) && offer.IsValid(); });
}

OffersManager::OfferList OffersManager::GetImmediateOffers(std::string_view location) {
  OfferList immediateOffers;
  for (const OfferPtr& offer : GetOffers(location)) {
    // The list holds pointers to const offers, so the flag is cleared through Find(). That always
    // succeeds, since the offer was just taken from _offers and the loop removes nothing.
    if (!offer->DisplayOffer) continue;
    (*Find(offer->OfferName))->DisplayOffer = false;
    immediateOffers.push_back(offer);
  }
  return immediateOffers;
}

static std::set<std::int32_t> PayoutIdsOf(const OffersManager::OfferList& offers) {
  std::set<std::int32_t> payouts;
  for (const auto& offer : offers) payouts.insert(offer->PayoutId());
  // Offers without a payout share the value -1, which the set holds at most once: 7, -1, 7 leaves
  // only 7.
  payouts.erase(-1);
  return payouts;
}

// Includes offers that aren't valid, and so also those for real money whose payouts are still
// unknown. The variant with a location leaves these out.
std::set<std::int32_t> OffersManager::GetOfferPayoutIdsSet() const { return PayoutIdsOf(GetOffers()); }

std::set<std::int32_t> OffersManager::GetOfferPayoutIdsSet(std::string_view location) const {
  return PayoutIdsOf(GetOffers(location));
}

void OffersManager::OnOffersFetched() {
  // Correct only after the payouts have arrived: before that, IAPCost() is null for all offers for
  // real money, and they would all be removed.
  std::erase_if(_offers, [](const auto& offer) { return offer->OfferType == "IAP" && !offer->IAPCost(); });
}

// ---- Player actions

void OffersManager::TriggerOffers(std::string_view trigger) {
  Hub().ApiEndPoint()->Post("/offers/triggerOffers", {{"api", OffersAPIVersion}, {"trigger", trigger}});
}

void OffersManager::ManualTriggerOffers() {
  Hub().ApiEndPoint()->Post("/offers/manualTrigger", {{"api", OffersAPIVersion}});
}

void OffersManager::AcceptOffer(const std::string& offerName, bool useSale,
                                Action<const std::string&, const Rewards&> callback, bool translateNSF) {
  const OfferPtr offer = GetOffer(offerName);
  if (!offer) return callback("NoOffer", {});
  // Recorded before the outcome is known, so the event counts attempts and not purchases.
  Telemetry::Event("offer_accepted/offer_accepted", 1, EventData(*offer));
  if (engine::EqualsIgnoringCase(offer->OfferType, "iap")) {
    const auto payout = offer->IAPCost();
    if (payout) Hub().PaymentsManager->PurchaseOffer(payout);
    // Without a payout nothing is started, and the caller learns it at once through "NoCost".
    return callback(payout ? "" : "NoCost", {});
  }

  Json data = Json::Table({{"api", OffersAPIVersion}, {"item_name", offerName}});
  if (const auto pricings = offer->GamestorePricing(); !pricings.empty()) {
    // Just the first price is sent, the same one that EventData() reports.
    data.Set("pricing", Json::List({pricings.front().toHashTable()}));
  } else if (offer->IsDirectOffer()) {
    // The caller chooses the price, and the "sale" flag tells the backend which of the two lists
    // it is. An offer with neither kind of price is sent by name alone.
    data.Set("pricing", TablesOf(useSale ? offer->DirectSale : offer->DirectCost));
    data.Set("sale", useSale);
  }
  const auto onReply = [this, offer, callback = std::move(callback), translateNSF,
                        session = Hub().Session()](Response& response) {
    // If the player has logged out or changed meanwhile, the reply is dropped and the callback
    // never runs. The captured pointer keeps the offer alive until then, even if the list is
    // replaced.
    if (session != Hub().Session()) return;
    std::string error = response.errorStr();
    const bool cannotPay = error == "nsf";
    if (error.empty()) {
      // Stops further popups at once, without waiting for a push. The counters are stored by name,
      // so this works even if the list now holds a newer object.
      offer->FlagPurchased();
      engine::NotifyAll("OffersManager.OnOffersUpdated", OnOffersUpdated);
    } else if (!cannotPay) {
      return callback(response.localizedError(), {});
    } else if (translateNSF) {
      // The reply to "nsf" describes goods, from which the RedeemerManager makes a text for the
      // player.
      error = Hub().RedeemerManager->GetNSFErrorMessage(RedeemerItem(response.result));
    }
    const RedeemerItem singleReward(response.result);
    // Rewards come as a list under "redeemers" or as the reply itself. The single one is used if
    // there is no list, and the rewards are empty if it isn't valid either.
    callback(error, Dot::List<RedeemerItem>("redeemers", response.result,
                                            singleReward.IsValid() ? Rewards{singleReward} : Rewards()));
  };
  Hub().ApiEndPoint()->Post("/offers/accept", data, onReply);
}

void OffersManager::DeclineOffer(const std::string& offerName, Action<const std::string&> callback) {
  const OfferPtr offer = GetOffer(offerName);
  if (!offer) return callback("No Offer");
  Telemetry::Event("offer_declined", 1, EventData(*offer));
  if (offer->OfferExpireTime != 0) return callback({});  // it will expire by itself
  const auto onReply = [this, callback = std::move(callback)](const std::string& error, const Json& declined) {
    // Searches by the name in the reply and only now, because the list may have changed since the
    // request. If the offer is already gone, there is nothing to erase and the callback still
    // runs.
    const auto declinedOffer = Find(Dot::String("item_name", declined));
    if (error.empty() && declinedOffer != _offers.end()) _offers.erase(declinedOffer);
    callback(error);
  };
  Hub().ApiEndPoint()->Post("/offers/decline", {{"api", OffersAPIVersion}, {"item_name", offerName}},
                            InSession(onReply));
}

}  // namespace Hux::Zentro
