/*
 * Turns the backend's table for one store item into an object and answers what it costs now and
 * whether the player may buy or receive it. The constructor parses the table once, and NameSets
 * then fills in the IDs that orders need, before the item is shared as a const pointer. Pricings
 * works on a copy of the parsed prices at each call, combining them with the clock and with the
 * player's receipt from GameStoreManager. The receipt class derives the purchase count that drives
 * those prices.
 */
#include "client/sdk/store/GameStoreItem.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/goods/RedeemerManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/store/GameStoreManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Saturate.h"

namespace Hux::Zentro {
namespace {

using engine::Json;

// Returns the value under the short name or, if that is empty, under the long one.
std::string ReadText(std::string_view shortName, std::string_view name, const Json& data) {
  std::string text = Dot::String(shortName, data);
  return text.empty() ? Dot::String(name, data) : text;
}

// The flag under either CDN name decides whether the picture is a path to join to `cdn`; without
// it, the text is returned as it stands.
std::string ReadPictureUrl(std::string_view shortName, std::string_view name, std::string_view cdnName,
                           std::string_view longCdnName, std::string_view cdn, const Json& data) {
  const std::string picture = ReadText(shortName, name, data);
  return Dot::Bool({cdnName, longCdnName}, data) ? Uri::Combine(cdn, picture) : picture;
}

}  // namespace

// A version or category passed in wins over the one in `data`; an empty argument falls back to the
// table. Data that isn't a table gives a disabled item, while a table without the flag gives an
// enabled one.
GameStoreItem::GameStoreItem(std::string_view cdn, const Tags& tags, const Json& data, std::string_view versionId,
                             std::string_view category)
    : Source(data),
      Enabled(data.IsTable() && Dot::Bool({"e", "enabled"}, data, /*defaultValue=*/true)),
      VersionID(versionId.empty() ? Dot::String("version_id", data) : std::string(versionId)),
      Name(ReadText("n", "name", data)),
      Category(category.empty() ? Dot::String("category", data) : std::string(category)),
      Title(ReadText("t", "title", data)),
      Description(ReadText("d", "desc", data)),
      Image(ReadPictureUrl("i", "image", "i3", "images3", cdn, data)),
      FeaturedImage(ReadPictureUrl("fi", "featuredimg", "fi3", "featureds3", cdn, data)),
      Redeemers(Dot::List<RedeemerItem>({"r", "redeemers"}, data)),
      MaxPurchasable(Dot::Integer({"mp", "maxpurchasable"}, data)),
      VerifyRedeem(Dot::Bool({"vr", "verifyredeem"}, data)),
      GiftTypes(Dot::StringList("gift", data)),
      PurchaseRequirements(Dot::List<RedeemerItem>("p_req", data)),
      InventoryMax(Dot::Integer("invmax", data)),
      _pricings(Dot::List<GameStorePricing>({"p", "pricings"}, data, tags, {}, /*invalidIsError=*/false)) {
  for (GameStorePricing& pricing : Dot::List<GameStorePricing>({"rp", "replacements"}, data, tags)) {
    // If two replacements share a pricing ID, the later one wins.
    Replacements.insert_or_assign(pricing.PricingID, std::move(pricing));
  }
}

std::vector<GameStorePricing> GameStoreItem::Pricings() const {
  const auto* store = Hub::Find<GameStoreManager>();
  const GameStoreReceipt* receipt = store ? store->GetReceipt(Name) : nullptr;
  const std::int32_t now = Time::Now();
  std::vector<GameStorePricing> pricings = _pricings;
  for (GameStorePricing& pricing : pricings) {
    // A price counts as over one second early: with ExpiryTime 100 it is replaced from 99 on. A
    // negative time means that it doesn't expire.
    const bool isOver = pricing.ExpiryTime >= 0 && now >= pricing.ExpiryTime - 1;
    const GameStorePricing* replacement = isOver ? engine::FindByKey(Replacements, pricing.PricingID) : nullptr;
    // Without a replacement that is still running, the expired price stays in the result, so
    // callers have to check the expiry themselves.
    if (replacement && (replacement->ExpiryTime < 0 || replacement->ExpiryTime >= now)) {
      pricing = *replacement;
    }
    // This must follow the replacement, which would otherwise overwrite the count and start again
    // at the curve's first price.
    if (receipt) pricing.SetCurrentPurchaseAmount(receipt->PurchasedCount());
  }
  return pricings;
}

bool GameStoreItem::VerifyPurchase() const {
  const auto* goods = Hub::Find<RedeemerManager>();
  // An item without requirements passes even if there is no RedeemerManager; with requirements, a
  // missing manager means no.
  return PurchaseRequirements.empty() || (goods && goods->VerifySpend(PurchaseRequirements));
}

bool GameStoreItem::Verify() const {
  const auto* goods = Hub::Find<RedeemerManager>();
  const auto canTake = [goods](const RedeemerItem& line) { return goods && goods->DoVerifyRedeem(line); };
  return !VerifyRedeem || std::ranges::all_of(Redeemers, canTake);
}

Json GameStoreItem::toHashTable() const { return Json::Table({{"version_id", VersionID}, {"item_name", Name}}); }

std::string GameStoreItem::ToString() const {
  const std::vector<GameStorePricing> pricings = Pricings();
  return fmt::format("{} - Pricings:{} Replacements:{}", Name,
                     pricings.size() == 1 ? pricings.front().ToString() : std::to_string(pricings.size()),
                     Replacements.size());
}

// Call this once per item: the set ID is replaced by its mapped value, so a second call would look
// up the result instead of the original key. A null map leaves set IDs alone but still sets the
// version. An ID that the map lacks is logged and kept.
void GameStoreItem::NameSets(const Json& setIdMap) {
  const auto name = [&](GameStorePricing& pricing) {
    pricing.VersionID = VersionID;
    if (setIdMap.IsNull()) return;
    if (setIdMap.Has(pricing.SetID)) {
      pricing.SetID = setIdMap[pricing.SetID].Text();
    } else {
      engine::log::Error("DID NOT FIND SET ID: {} for {} pricing_id: {}", pricing.SetID, Name, pricing.PricingID);
    }
  };
  std::ranges::for_each(_pricings, name);
  for (auto& [id, pricing] : Replacements) name(pricing);
}

GameStoreReceipt::GameStoreReceipt(const Json& data)
    : ResourcesType("receipt", data), LastPurchasedTime(Dot::Integer("ts", data, -1)) {}

// The receipt's amount is what is left of Max, so Max 10 and amount 7 mean 3 purchases. The
// subtraction uses doubles to avoid integer overflow, and an amount above Max gives 0.
std::int32_t GameStoreReceipt::PurchasedCount() const {
  const auto purchaseCount = static_cast<double>(Max) - static_cast<double>(Amount());
  return Max == kNoMax ? 0 : engine::Saturate<std::int32_t>(std::max(purchaseCount, 0.0));
}

GamestoreGiftType::GamestoreGiftType(const Json& data) : Entitlements(Dot::StringList("e", data)) {}

}  // namespace Hux::Zentro
