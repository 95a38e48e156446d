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

// Something that the backend offers to this player, often for a limited time. The type determines how it is bought:
//
//   "IAP"        for real money: a payout of the PaymentsManager
//   "Gamestore"  an item of the GameStoreManager, at its prices
//   "Direct"     for in-game goods, at a lower price during a sale
//
// Times are in seconds.
//
// An offer pops up at most `mViews` times per round. A new round can begin `mOccurrenceDelay` after the last one began,
// up to `mOccurrences` rounds. The counters are stored on this device.
class Offer {
 public:
  using Items = std::vector<RedeemerItem>;
  using Texts = std::vector<std::string>;

  explicit Offer(const engine::Json& table);

  std::string OfferName;
  std::int32_t OfferExpireTime;  // 0: never expires; negative: not available
  std::string OfferType, OfferTitle, OfferTitleSub, OfferDesc;
  Texts Locations;  // places in the game where it appears
  Texts Triggers;   // player actions that make it appear
  Texts Tags;
  Items FeaturedItems;
  std::int32_t Priority;      // the lowest comes first
  bool DisplayOffer = false;  // pushed by the backend, and not shown yet
  bool mPurchased;
  std::int32_t mPurchaseCount, mTotalPurchaseCount;     // since the last activation, and in total
  std::int32_t mViews, mOccurrences, mOccurrenceDelay;  // limits for popups, as described above
  std::int32_t mMaxActivations, mMaxBuysPerActivation, mMaxTotalBuys;
  std::string SubscriptionPeriod;
  std::string Faction;  // the faction that it is for; "All" or "": everybody
  std::string Layout;   // the style of its card
  // ---- For direct offers
  Items DirectRedeemers, DirectCost, DirectSale;
  std::string DirectSaleDesc;
  std::int32_t DirectSaleExpireTime;

  bool IsDirectOffer() const { return OfferType == "Direct"; }
  bool Purchased() const;  // whether the player has bought it as often as allowed
  bool IsActive() const;
  bool IsValid() const;  // whether this player can buy it
  // ID under which it is marked as seen.
  std::string Uid() const { return OfferName + std::to_string(OfferExpireTime); }

  // ---- Goods and costs
  std::shared_ptr<const IAP::Item> IAPCost() const;        // null if it isn't for real money, or isn't in the app store
  std::int32_t PayoutId() const;                           // -1 if it has none
  std::vector<GameStorePricing> GamestorePricing() const;  // its prices in the game store; empty for other types
  Items OfferedItems() const;
  Items Cost() const;  // the current price of a direct offer; empty for others
  bool OnSale() const;
  std::optional<std::string> GetPercentOff() const;
  std::optional<std::string> GetSlashedCost() const;  // the price without the sale
  std::int32_t GetTotalPurchasesLeft() const;
  std::int32_t GetPurchasesLeftForThisActivation() const { return mMaxBuysPerActivation - mPurchaseCount; }
  std::int32_t GetMaxTotalBuys() const { return mMaxTotalBuys; }

  // ---- Remaining time
  std::int32_t SecondsRemaining() const;      // -1: no end
  std::int32_t SaleSecondsRemaining() const;  // -1: no end
  // Returns the time to count down on its card: until the sale ends or, without a sale, the offer. 0: no countdown.
  std::int32_t CountdownSeconds() const;
  bool HasExpired() const { return OfferExpireTime != 0 && SecondsRemaining() < 1; }

  // ---- Names of key art, or URLs
  std::string BannerPath() const { return PathOf(_imageBanner); }
  std::string BannerPath2() const { return PathOf(_imageBanner2); }  // for the Kovant, if the offer is for everybody
  std::string SmallImgPath() const { return PathOf(_imageSmall); }
  std::string SmallImgPath2() const { return PathOf(_imageSmall2); }  // for the Kovant, if the offer is for everybody
  std::string IconImgPath() const { return PathOf(_imageIcon); }

  // ---- Popups
  void SetupLocalStorage() const;  // resets the counters after an activation
  bool CanShow() const;
  bool CanShowAndUpdate() const;  // also counts the popup
  void FlagPurchased() const;     // prevents popups until the next activation

  std::string ToString() const;

 private:
  struct Picture {
    std::string path;
    bool isRelativeToCdn;
  };
  static Picture ReadPicture(const engine::Json& table, const std::string& key, const std::string& flag);
  static std::string PathOf(const Picture& picture);
  std::string CounterKey(const char* name) const { return OfferName + name; }

  Picture _imageBanner, _imageSmall, _imageIcon, _imageBanner2, _imageSmall2;
  std::string _offerCost;  // the name of an item of the game store; empty for other types
  std::string _payoutId;
  mutable bool _hasLoggedNoPayout = false, _hasLoggedSaleEnd = false;  // log only once, because cards ask every second
};

}  // namespace Hux::Zentro
