#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/goods/ResourcesStatus.h"
#include "client/sdk/store/GameStorePricing.h"

namespace Hux::Zentro {

// Something that is sold for goods of the game.
class GameStoreItem {
 public:
  using Lines = std::vector<RedeemerItem>;
  using Tags = std::vector<GameStoreTag>;

  engine::Json Source;
  bool Enabled;
  std::string VersionID, Name, Category, Title, Description, Image, FeaturedImage;
  Lines Redeemers;  // what one gets
  std::map<std::string, GameStorePricing, std::less<>> Replacements;  // for prices that have ended, by their ids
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
  // Those that hold now, for what the player has bought already.
  std::vector<GameStorePricing> Pricings() const;
  bool VerifyPurchase() const;  // whether he meets the requirements
  bool Verify() const;          // whether he can take what he gets
  engine::Json toHashTable() const;

  void NameSets(const engine::Json& setIdMap);  // orders know sets by other ids than prices do

 private:
  std::vector<GameStorePricing> _pricings;
};
using GameStoreItemPtr = std::shared_ptr<const GameStoreItem>;

// How often the player may still buy something.
class GameStoreReceipt : public ResourcesType {
 public:
  std::int32_t LastPurchasedTime;

  explicit GameStoreReceipt(const engine::Json& data);
  std::int32_t PurchasedCount() const;  // 0 where nothing limits them
};

// What one needs to give things of that kind away.
struct GamestoreGiftType {
  std::vector<std::string> Entitlements;

  explicit GamestoreGiftType(const engine::Json& data);
};

}  // namespace Hux::Zentro
