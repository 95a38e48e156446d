/*
 * Turns a good's id, sprite name and skin flag into texture paths and localized texts. Paths take
 * the faction from the caller, so either faction's look can be shown, whereas the base texts take
 * the player's faction from LocalizerFacade. The skin flag gates both the sprite change and the
 * key suffix; only the aspirational icon changes without it.
 */
#include "client/rules/data/DisplayableGood.h"

#include "client/rules/data/LocalizerFacade.h"
#include "client/rules/Factions.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"

namespace {

constexpr std::string_view kGoodsTextures = "Bundles/UITextures/";

std::string KovantSprite(std::string name) {
  constexpr std::string_view kNative = "_tl_", kKovant = "_kovant_";
  // Replaces each occurrence: "icn_tl_wood_tl_01" becomes "icn_kovant_wood_kovant_01". The
  // parameter is a copy, so the row keeps its Tehlani name.
  engine::ReplaceAll(name, kNative, kKovant);
  return name;
}

std::string LocalizedText(const DisplayableGood& good, std::string_view prefix) {
  std::string key(prefix);
  key += good.GetId();
  // For a skinned "wood" and a Kovant player, "ID_info_" grows to "ID_info_wood_KOVANT".
  if (good.skinned) key += DisplayableGood::GetSkinSuffix();
  return LocalizerFacade::GetString(key);
}

}  // namespace

std::string DisplayableGood::IconPath(std::string_view iconFaction) const {
  return std::string(kGoodsTextures) + SkinnedSpriteName(iconFaction);
}

std::string DisplayableGood::SkinnedSpriteName(std::string_view iconFaction) const {
  return skinned && Factions::IsKovant(iconFaction) ? KovantSprite(spriteName) : spriteName;
}

std::string DisplayableGood::GetStrongholdAspirationalIconPath(std::string_view faction) const {
  if (strongholdAspirationalIcon.empty()) return IconPath(faction);
  // These icons differ between factions even if the good itself does not.
  const bool isKovant = Factions::IsKovant(faction);
  return std::string(kGoodsTextures) +
         (isKovant ? KovantSprite(strongholdAspirationalIcon) : strongholdAspirationalIcon);
}

std::string_view DisplayableGood::GetSkinSuffix(std::string_view faction) {
  // Whatever IsKovant rejects, even an empty faction, counts as Tehlani.
  return Factions::IsKovant(faction) ? "_KOVANT" : "_TEHLANI";
}

std::string_view DisplayableGood::GetSkinSuffix() { return GetSkinSuffix(LocalizerFacade::GetFaction()); }

// Returns the key itself without looking it up.
std::string DisplayableGood::GetFlavorNameLocKey(std::string_view faction) const {
  std::string key = "ID_";
  key += GetId();
  if (skinned) key += GetSkinSuffix(faction);
  return key;
}

std::string DisplayableGood::FlavorName() const { return LocalizedText(*this, "ID_"); }
std::string DisplayableGood::FlavorInfo() const { return LocalizedText(*this, "ID_info_"); }
std::string DisplayableGood::FlavorInfoAspirational() const { return LocalizedText(*this, "ID_info_aspirational_"); }

std::string_view Item::GetFactionSwap(std::string_view source, const Table<FactionSwapPair>& overrideData) const {
  // Only these two sources consult the override table; a row found there wins even if its
  // factionSwap is empty. The returned view points into the row or this item, so it must not
  // outlive them.
  const bool mayDiffer = source == "EventsController" || source == "gacha";
  const FactionSwapPair* other = mayDiffer ? overrideData.Find(id) : nullptr;
  return other ? other->factionSwap : factionSwap;
}

std::string_view ItemRarityExtensions::AsString(ItemRarity rarity) {
  // The end marker is no real rarity, so it is caught before EnumName could return its name.
  return rarity == ItemRarity::count ? "" : engine::EnumName(rarity);
}

std::string_view ItemTypeExtensions::AsString(Item::ItemType itemType) {
  return itemType == Item::ItemType::Count ? "" : engine::EnumName(itemType);
}

std::string RedeemerCollection::FlavorName() const { return LocalizerFacade::GetString(flavorName); }
std::string RedeemerCollection::FlavorInfo() const { return LocalizerFacade::GetString(flavorInfo); }
