#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/core/data/InternedString.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"

// Anything that the game can give, show or charge. It has a picture, a name and a description, which differ between
// factions if it is `skinned`.
struct DisplayableGood {
  std::string spriteName;  // sprite for the Tehlani; if `skinned`, the Kovant's has "_kovant_" in place of "_tl_"
  bool skinned = false;
  std::string flavorName;  // text id, for rows that do not derive it from their id
  std::string flavorInfo;
  std::string strongholdAspirationalIcon;  // icon on cards of upcoming unlocks; empty: the usual icon

  virtual ~DisplayableGood() = default;
  virtual std::string_view GetId() const { return {}; }
  std::string IconPath(std::string_view iconFaction) const;
  std::string SkinnedSpriteName(std::string_view iconFaction) const;
  std::string GetStrongholdAspirationalIconPath(std::string_view faction) const;
  std::string GetFlavorNameLocKey(std::string_view faction) const;
  virtual std::string FlavorName() const;
  virtual std::string FlavorInfo() const;
  std::string FlavorInfoAspirational() const;

  static std::string_view GetSkinSuffix(std::string_view faction);
  static std::string_view GetSkinSuffix();  // for the player's faction

  static void describe(auto& type) {
    Fields<&DisplayableGood::spriteName, &DisplayableGood::skinned, &DisplayableGood::flavorName,
           &DisplayableGood::flavorInfo, &DisplayableGood::strongholdAspirationalIcon>(type);
  }
};

struct DisplayableGoodObject {
  const DisplayableGood* good = nullptr;
  std::int64_t quantity = 0;
};

struct BaseItem : DisplayableGood {
  std::string id;
  InternedString faction;  // "All" for both
  InternedString storageBuildingConfigId;

  std::string_view GetId() const override { return id; }

  static void describe(auto& type) {
    DisplayableGood::describe(type);
    Fields<&BaseItem::id, &BaseItem::faction, &BaseItem::storageBuildingConfigId>(type);
  }
};

enum class ItemRarity { currency, commodity, common, uncommon, rare, epic, legendary, count };

// Replaces an item with its counterpart from the other faction, in rewards of events and gacha chests.
struct FactionSwapPair {
  std::string id;
  std::string factionSwap;

  static void describe(auto& type) { Fields<&FactionSwapPair::id, &FactionSwapPair::factionSwap>(type); }
};

// What an inventory holds.
struct Item : BaseItem {
  enum class ItemType {
    ZentroResource,
    RawMaterial,
    Processed,
    Weaponry,
    Commander,
    Consumable,
    Shard,
    ClanItem,
    None,
    Count
  };

  ItemRarity rarity = ItemRarity::currency;
  ItemType type = ItemType::ZentroResource;
  std::vector<std::string> attributes;
  float calculatedValue = 0;  // in premium currency
  std::int32_t minSHLevelToDonate = 0;
  std::int32_t minSHLevelToTrade = 0;
  bool isRequestable = false;
  bool isBuyable = false;
  std::int32_t stealWeight = 0;
  std::string factionSwap;  // the other faction's counterpart
  bool isPack = false;
  std::vector<RedeemerObject> packRedeemers;
  std::vector<RedeemerObject> allianceDonationRewards;
  std::vector<RedeemerObject> playerDonationRewards;

  ItemRarity GetRarity() const { return rarity; }
  std::int32_t GetXPValue() const { return 0; }
  std::string_view GetFactionSwap(std::string_view source, const Table<FactionSwapPair>& overrideData) const;

  static void describe(auto& type) {
    BaseItem::describe(type);
    Fields<&Item::rarity, &Item::type, &Item::attributes, &Item::calculatedValue, &Item::minSHLevelToDonate,
           &Item::minSHLevelToTrade, &Item::isRequestable, &Item::isBuyable, &Item::stealWeight, &Item::factionSwap,
           &Item::isPack, &Item::packRedeemers, &Item::allianceDonationRewards, &Item::playerDonationRewards>(type);
  }
};

// The names of rarities in rows and text ids; empty for invalid values.
struct ItemRarityExtensions {
  static std::string_view AsString(ItemRarity rarity);
};
// The names of types in rows and text ids; empty for invalid values.
struct ItemTypeExtensions {
  static std::string_view AsString(Item::ItemType itemType);
};

// Stands for any good without a row, such as a gacha chest.
struct DisplayableGacha : DisplayableGood {
  explicit DisplayableGacha(std::string token) : m_token(std::move(token)) {
    spriteName = "HARDCODED";
    flavorName = "ID_challengeDogtag";
    flavorInfo = "ID_info_challengeDogtag";
  }
  std::string_view GetId() const override { return m_token; }

 private:
  std::string m_token;
};

// A bundle of rewards.
struct RedeemerCollection : DisplayableGood {
  std::string id;
  std::vector<RedeemerObject> redeemers;
  std::string keyArtTag;
  std::int32_t validForSeconds = 0;

  std::string FlavorName() const override;
  std::string FlavorInfo() const override;

  static void describe(auto& type) {
    DisplayableGood::describe(type);
    Fields<&RedeemerCollection::id, &RedeemerCollection::redeemers, &RedeemerCollection::keyArtTag,
           &RedeemerCollection::validForSeconds>(type);
  }
};
