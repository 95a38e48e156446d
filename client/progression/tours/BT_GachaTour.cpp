/*
 * Leads to where an item can be had: one tour looks for it in the store's chests, the other points
 * at an item of the trials shop. The chest tour searches first and keeps the answer in
 * `GachaHasItem`. If a chest may contain the item, it opens the store and points at the premium
 * chest; otherwise it shows a message and ends.
 */
#include "client/progression/tours/BT_GachaTour.h"

#include <algorithm>

#include "client/progression/tours/BT_OpenUITour.h"
#include "client/progression/tours/TourSteps.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/goods/GachaManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/store/cards/CommanderStoreOfferConfig.h"
#include "client/store/StoreManager.h"
#include "client/store/StoreWindow.h"
#include "client/ui/kit/GenericModal.h"

using Hux::Zentro::Hub;

// Returns the item's counterpart for the player's faction. If there is none, logs that and returns an empty id.
static std::string PrizeForFaction(const std::string& id) {
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  const Item* item = rules.GetItemConfig(id);
  // An unknown item, one for all factions and one of the player's own faction keep their id.
  if (!item || item->faction == "All" || item->faction == LocalPlayerUtils::Faction()) return id;
  const std::string swappedId(item->GetFactionSwap("gacha", RulesFacade::Instance().worldRules->FactionSwapOverride));
  if (swappedId.empty()) {
    engine::log::Error("ERROR: Item/Player faction mismatch. No factionSwap data found for itemId={} uid={}", id,
                       LocalPlayerUtils::uid());
  }
  return swappedId;
}

// False if the offer, the manager or the chest is missing. `nameOf` turns a prize's id into the
// one to compare with `itemId`.
template <class Name>
static bool MayContain(const CommanderStoreOfferConfig* offer, const std::string& itemId, const Name& nameOf) {
  const auto* chests = Hub::Find<Hux::Zentro::GachaManager>();
  const auto chest = offer && chests ? chests->GetBox(offer->gachaBox) : nullptr;
  return chest && std::ranges::any_of(chest->PossiblePrizes(),
                                      [&](const auto& prize) { return std::string(nameOf(prize.Data)) == itemId; });
}

static bool IsInAnyChest(const std::string& itemId) {
  const auto* store = Hub::Find<StoreManager>();
  if (!store) return false;
  const auto identity = [](const std::string& id) { return id; };
  const auto mayContainItem = [&](const auto* offer) { return MayContain(offer, itemId, identity); };
  // The prizes of tutorial offers are compared by their own ids, those of the other offers by
  // their counterparts for the player's faction. A prize without a counterpart becomes an empty id
  // and so matches no real item.
  if (std::ranges::any_of(store->GetTutorialOffers(), mayContainItem)) return true;
  const auto offers =
      store->GetAllCommanderStoreOffersForFaction(LocalPlayerUtils::Faction(), LocalPlayerUtils::GetCommonsLevel());
  return std::ranges::any_of(offers, [&](const auto* offer) { return MayContain(offer, itemId, PrizeForFaction); });
}

namespace {

struct BT_OpenGachaInfoModal : NodeOf<BT_GachaTour> {
  using NodeOf::NodeOf;
  Status Update() override {
    tour.GachaHasItem = IsInAnyChest(tour.ItemId);
    if (tour.GachaHasItem) {
      StoreWindow::Open(/*debugMode=*/false, StoreTab::Recruits);
      return Status::Success;
    }
    GenericModal::Open({.title = "ID_FIND_GACHA_EVENT_TITLE", .msg = "ID_FIND_GACHA_EVENT_SUBTITLE"});
    return Status::Abort;
  }
};

struct BT_PointToGachaStoreItem : NodeOf<BT_GachaTour> {
  using NodeOf::NodeOf;
  Status Update() override {
    if (!tour.GachaHasItem) return Status::Failure;
    // Pointing is tried at each tick until it succeeds, which gives the store opened by the
    // previous step time to appear.
    return TourManager::Instance().PointAtPremiumGacha() ? Status::Success : Status::Running;
  }
};

struct BT_PointToBestAffordableTrialsItem : BTBehavior {
  Status Update() override {
    // A failure stops the sequence before its BTAbort, so this step does not end the tour outside
    // the campaign.
    if (!TourView().AtCampaign()) return Status::Failure;
    return TourManager::Instance().PointToBestAffordableTrialsItem() ? Status::Success : Status::Running;
  }
};

}  // namespace

BT_GachaTour::BT_GachaTour(std::string itemId) : ItemId(std::move(itemId)) {
  Add<BT_OpenUIWaitTick>(1);
  Add<BT_OpenGachaInfoModal>(*this);
  Add<BT_PointToGachaStoreItem>(*this);
  Add<BTAbort>();
}

BT_TrialsShopTour::BT_TrialsShopTour() {
  Add<BT_PointToBestAffordableTrialsItem>();
  Add<BTAbort>();
}
