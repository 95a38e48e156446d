// The numbers on the badges of the store.

#include "client/store/StoreJewels.h"

#include <algorithm>
#include <set>

#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/sdk/goods/GachaManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/store/Offer.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/session/NoxTimeManager.h"
#include "client/store/cards/CommanderStoreOfferConfig.h"
#include "client/store/OffersManager.h"
#include "client/store/StoreManager.h"
#include "client/ui/hud/NotificationJewel.h"

using Hux::Zentro::GachaBox;
using Hux::Zentro::GachaManager;
using Hux::Zentro::Hub;

static int CountFreeDraws(const GachaBox& box) { return box.FreeState() == GachaBox::Free::Claimable ? 1 : 0; }

static int CountTokenDraws(const GachaBox& box) {
  constexpr int kMaxCount = 1000;  // limit for one chest; a badge has no room for more
  if (box.Tokens.Cost <= 0) return 0;
  return std::min(Hub::Find<GachaManager>()->GetTokenCount(box.Token) / box.Tokens.Cost, kMaxCount);
}

// Free chests also need tokens: claiming a free draw grants a token, which the player keeps until the chest is opened.
int CountReadyDraws(const GachaBox& box) { return CountFreeDraws(box) + CountTokenDraws(box); }

// Warns only once about each offer, because badges are counted every second.
static void WarnOfMissingChest(const CommanderStoreOfferConfig& offer) {
  static std::set<std::pair<std::string, std::string>> known;
  if (!known.emplace(offer.id, offer.gachaBox).second) return;
  engine::log::Warning("gachaBox == null, offer.gachaBox={}", offer.gachaBox);
}

static int CountChests() {
  const auto* gacha = Hub::Find<GachaManager>();
  const auto* stores = Hub::Find<StoreManager>();
  if (!gacha || !stores || gacha->State() != Hux::Zentro::SubSystemState::Connected || !LocalPlayerUtils::HasBase())
    return 0;
  int count = 0;
  for (const auto* offer : stores->GetAllCommanderStoreOffersForFaction(
           LocalPlayerUtils::Faction(), LocalPlayerUtils::GetHomeBaseStrongholdLevel())) {
    if (const auto box = gacha->GetBox(offer->gachaBox)) {
      count += box->IsFreeBox() ? CountFreeDraws(*box) : CountTokenDraws(*box);
    } else {
      WarnOfMissingChest(*offer);
    }
  }
  return count;
}

static int CountUnseenOffers() {
  if (!NUEUtils::IsNUEIslandComplete()) return 0;  // the store does not show them yet
  return static_cast<int>(std::ranges::count_if(
      OffersManager::GetStoreOfferList(),
      [](const OffersManager::Offer& offer) { return !LocalPlayerUtils::HasSeen(offer->Uid()); }));
}

using Jewel = NotificationJewel::DisplayValue;
static constexpr NotificationJewel::Changes kEachSecond = [](NotificationJewel& jewel) {
  jewel.Watch(NoxTimeManager::Instance().OnHuxTick);
  jewel.Watch(WYL::NoxInventoryListener::OnInventoryChange);
};
static const JewelCount chestJewel(Jewel::GachaReady, CountChests, kEachSecond);
static const JewelCount offerJewel(Jewel::UnseenStoreOffers, CountUnseenOffers, kEachSecond);
static const JewelCount storeJewel(
    Jewel::AnyStoreItemReady, [] { return CountChests() + CountUnseenOffers(); }, kEachSecond);
