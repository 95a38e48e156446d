/*
 * Checks how goods choose their sprites and texts, how an item finds its counterpart, and how rows
 * are read from JSON. The goods are filled in by hand, while the reading tests go through
 * ReadRecordText to cover the field lists and defaults. Text expectations compare keys, because
 * under LocalizerForTest a lookup yields the key it was given.
 */
#include "client/rules/data/DisplayableGood.h"

#include <gtest/gtest.h>

#include "client/rules/data/LocalizerForTest.h"
#include "client/rules/data/WorldMapRows.h"
#include "engine/core/Class.h"

using engine::ReadRecordText;

TEST(DisplayableGood, LookDependsOnFaction) {
  Item item;
  item.id = "wood";
  item.spriteName = "icn_tl_wood_tl_01";
  // Without the skin flag, even a Kovant viewer gets the stored name.
  EXPECT_EQ(item.IconPath("Kovant"), "Bundles/UITextures/icn_tl_wood_tl_01");
  item.skinned = true;
  EXPECT_EQ(item.IconPath("Kovant"), "Bundles/UITextures/icn_kovant_wood_kovant_01");
  EXPECT_EQ(item.IconPath("Tehlani"), "Bundles/UITextures/icn_tl_wood_tl_01");
  // No aspirational icon is set yet, so the call must fall back to the usual path.
  EXPECT_EQ(item.GetStrongholdAspirationalIconPath("Kovant"), item.IconPath("Kovant"));
  // Clearing the flag shows that the aspirational icon follows the faction regardless of it.
  item.skinned = false;
  item.strongholdAspirationalIcon = "next_tl_01";
  EXPECT_EQ(item.GetStrongholdAspirationalIconPath("Kovant"), "Bundles/UITextures/next_kovant_01");
}

TEST(DisplayableGood, FormsItsTextsFromItsId) {
  // Sets the player's faction, from which the suffixes below follow, so it must exist before any
  // text is requested.
  LocalizerForTest localizer("Kovant");
  Item item;
  item.id = "wood";
  EXPECT_EQ(item.FlavorName(), "ID_wood");
  item.skinned = true;
  EXPECT_EQ(item.FlavorName(), "ID_wood_KOVANT");
  EXPECT_EQ(item.FlavorInfo(), "ID_info_wood_KOVANT");
  EXPECT_EQ(item.FlavorInfoAspirational(), "ID_info_aspirational_wood_KOVANT");
  // The faction passed in decides here, not the localizer's Kovant.
  EXPECT_EQ(item.GetFlavorNameLocKey(""), "ID_wood_TEHLANI");

  const DisplayableGacha gacha("token");
  // The key comes from the token, since the base FlavorName ignores the flavorName field that the
  // constructor fills.
  EXPECT_EQ(gacha.FlavorName(), "ID_token");

  RedeemerCollection bundle;
  bundle.flavorName = "ID_BUNDLE";
  EXPECT_EQ(bundle.FlavorName(), "ID_BUNDLE");
}

TEST(Item, IsReplacedByTheOtherFactionsItem) {
  Item item;
  item.id = "bow";
  item.factionSwap = "rifle";
  Table<FactionSwapPair> others;
  EXPECT_EQ(item.GetFactionSwap("gacha", others), "rifle");
  // The row is found by the item's own id, "bow", and from then on hides "rifle" for gacha and
  // events.
  others.Add("bow", {"bow", "pistol"});
  EXPECT_EQ(item.GetFactionSwap("gacha", others), "pistol");
  EXPECT_EQ(item.GetFactionSwap("EventsController", others), "pistol");
  // Other sources skip the table, so the item's own field still counts.
  EXPECT_EQ(item.GetFactionSwap("quest", others), "rifle");
}

TEST(Item, IsReadWithFieldsOfItsBases) {
  const auto items = ReadRecordText<Table<Item>>(R"({"sc": {
    "id": "sc", "faction": "All", "spriteName": "icn_sc", "rarity": "rare", "type": "ClanItem",
    "attributes": ["a", "b"], "packRedeemers": [{"type": "inv", "data": "wood", "quantity": 3}]}})");
  const Item& item = items.At("sc");
  EXPECT_EQ(item.GetId(), "sc");
  EXPECT_EQ(std::string_view(item.faction), "All");
  EXPECT_EQ(item.spriteName, "icn_sc");
  EXPECT_EQ(ItemRarityExtensions::AsString(item.rarity), "rare");
  EXPECT_EQ(ItemTypeExtensions::AsString(item.type), "ClanItem");
  EXPECT_EQ(item.packRedeemers.at(0).quantity, 3);
}

TEST(WorldHarvestableConfig, IsSkinnedByDefault) {
  // Row "a" omits the field and so shows the default; row "b" shows that an explicit false
  // overrides it.
  const auto rows = ReadRecordText<Table<WorldHarvestableConfig>>(R"({"a": {}, "b": {"skinned": false}})");
  EXPECT_TRUE(rows.At("a").skinned);
  EXPECT_FALSE(rows.At("b").skinned);
}
