#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/sdk/goods/RedeemerItem.h"
#include "client/sdk/store/GameStorePricing.h"

namespace Hux::IAP {
class Item;
}

namespace Hux::Zentro {

// Something that the backend offers this player, often for a while only. The type says how it is bought:
//
//   "IAP"        for real money: a payout of the PaymentsManager
//   "Gamestore"  an item of the GameStoreManager, by its prices
//   "Direct"     for goods of the game, at a lower price during a sale
//
// Times are in seconds.
class Offer {
 public:
  using Items = std::vector<RedeemerItem>;
  using Texts = std::vector<std::string>;

  explicit Offer(const engine::Json& table);

  std::string OfferName;
  std::int32_t OfferExpireTime;  // 0: it stays; below: it is not there
  std::string OfferType, OfferTitle, OfferTitleSub, OfferDesc;
  Texts Locations;  // of the game, where it appears
  Texts Triggers;   // what the player does when it appears
  Texts Tags;
  Items FeaturedItems;
  std::int32_t Priority;      // the lowest comes first
  bool DisplayOffer = false;  // it has come unasked, and nobody has shown it yet
  bool mPurchased;
  std::int32_t mPurchaseCount, mTotalPurchaseCount;     // since it was last activated, and ever
  std::int32_t mViews, mOccurrences, mOccurrenceDelay;  // see CanShow
  std::int32_t mMaxActivations, mMaxBuysPerActivation, mMaxTotalBuys;
  std::string SubscriptionPeriod;
  std::string Faction;  // whom it is for; "All", or none, is everybody
  std::string Layout;   // the style of its card
  // ---- Of a direct one
  Items DirectRedeemers, DirectCost, DirectSale;
  std::string DirectSaleDesc;
  std::int32_t DirectSaleExpireTime;

  bool IsDirectOffer() const { return OfferType == "Direct"; }
  bool Purchased() const;  // as often as is allowed
  bool IsActive() const;
  bool IsValid() const;                                                            // for this player, and he can buy it
  std::string Uid() const { return OfferName + std::to_string(OfferExpireTime); }  // once it was seen, it is marked by

  // ---- What it gives and costs
  std::shared_ptr<const IAP::Item> IAPCost() const;  // null when it is not for real money, or nobody sells it
  std::int32_t PayoutId() const;                     // -1 without one
  std::optional<Zentro::GameStorePricing> GamestorePricing() const;  // the game store's first price for it
  Items OfferedItems() const;
  Items Cost() const;  // now, in goods of the game; none when it is for real money
  bool OnSale() const;
  std::optional<std::string> GetPercentOff() const;
  std::optional<std::string> GetSlashedCost() const;  // what it costs when there is no sale
  std::int32_t GetTotalPurchasesLeft() const;
  std::int32_t GetPurchasesLeftForThisActivation() const { return mMaxBuysPerActivation - mPurchaseCount; }
  std::int32_t GetMaxTotalBuys() const { return mMaxTotalBuys; }

  // ---- How long it lasts. -1: there is no end.
  std::int32_t SecondsRemaining() const;
  std::int32_t SaleSecondsRemaining() const;
  std::int32_t SecondsShown() const;  // what its clock counts: the end of the sale, or else its own; 0: nothing
  bool HasExpired() const { return OfferExpireTime != 0 && SecondsRemaining() < 1; }

  // ---- Pictures: names of key art, or addresses. The second ones are for the Kovant, when it is for everybody.
  std::string BannerPath() const { return PathOf(_imageBanner); }
  std::string BannerPath2() const { return PathOf(_imageBanner2); }
  std::string SmallImgPath() const { return PathOf(_imageSmall); }
  std::string SmallImgPath2() const { return PathOf(_imageSmall2); }
  std::string IconImgPath() const { return PathOf(_imageIcon); }

  // ---- Whether it may pop up. That happens `mViews` times, and again after `mOccurrenceDelay`, in all `mOccurrences`
  // times. The device counts.
  void SetupLocalStorage() const;  // it was activated: all begins anew
  bool CanShow() const;
  bool CanShowAndUpdate() const;  // counts it
  void FlagPurchased() const;     // it does not any more until then

  std::string ToString() const;

 private:
  struct Picture {
    std::string path;
    bool isBelowCdn;
  };
  static Picture ReadPicture(const engine::Json& table, const std::string& key, const std::string& flag);
  static std::string PathOf(const Picture& picture);
  std::string Counter(const char* name) const { return OfferName + name; }

  Picture _imageBanner, _imageSmall, _imageIcon, _imageBanner2, _imageSmall2;
  std::string _offerCost;  // the name of an item of the game store
  std::string _payoutId;
};

}  // namespace Hux::Zentro
