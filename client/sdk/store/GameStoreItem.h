#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/goods/ResourcesStatus.h"
#include "client/sdk/store/GameStorePricing.h"

namespace Hux::Zentro {

// An item that is sold for in-game goods.
class GameStoreItem {
 public:
  using Lines = std::vector<RedeemerItem>;
  using Tags = std::vector<GameStoreTag>;

  engine::Json Source;
  bool Enabled;
  std::string VersionID, Name, Category, Title, Description, Image, FeaturedImage;
  Lines Redeemers;                                                    // what the buyer gets
  std::map<std::string, GameStorePricing, std::less<>> Replacements;  // for expired prices, by pricing id
  std::int32_t MaxPurchasable;
  bool VerifyRedeem;
  std::vector<std::string> GiftTypes;
  Lines PurchaseRequirements;
  std::int32_t InventoryMax;

  GameStoreItem(std::string_view cdn, const Tags& tags, const engine::Json& data, std::string_view versionId,
                std::string_view category);
  virtual ~GameStoreItem() = default;

  bool IsValid() const { return !VersionID.empty() && !Name.empty(); }
  bool IsBundle() const { return Redeemers.size() > 1; }
  // The current prices, considering how many the player has already bought.
  std::vector<GameStorePricing> Pricings() const;
  bool VerifyPurchase() const;  // whether the player meets the requirements
  bool Verify() const;          // whether the player can receive the goods
  engine::Json toHashTable() const;
  std::string ToString() const;

  void NameSets(const engine::Json& setIdMap);  // updates the version and set IDs of all prices; orders need them

 private:
  std::vector<GameStorePricing> _pricings;
};
using GameStoreItemPtr = std::shared_ptr<const GameStoreItem>;

// Tracks how often the player can still buy an item.
class GameStoreReceipt : public ResourcesType {
 public:
  std::int32_t LastPurchasedTime;

  explicit GameStoreReceipt(const engine::Json& data);
  std::int32_t PurchasedCount() const;  // 0 if there is no limit
};

// A type of gifts, and the entitlements that a player needs to give them away.
struct GamestoreGiftType {
  std::vector<std::string> Entitlements;

  explicit GamestoreGiftType(const engine::Json& data);
};

}  // namespace Hux::Zentro
