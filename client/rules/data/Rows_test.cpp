/*
 * Checks how table rows interpret their cells, by reading small JSON records and calling the rows'
 * methods. The cases concentrate on the edges: missing fields, malformed lists, duplicates and
 * fallbacks. Tests of texts also set up a localizer with a faction, since the rows fetch their
 * texts through a global facade.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "client/rules/data/AudioRows.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/LocalizerForTest.h"
#include "client/rules/data/ProgressionRows.h"
#include "engine/core/Class.h"
#include "engine/core/CountAllocations.h"

namespace {

// Reads a row as the game's data would give it. Fields missing from the JSON keep their defaults,
// which is why "{}" is a usable row.
template <class Row>
Row ReadRow(std::string_view json) {
  return engine::ReadRecordText<Row>(json);
}

TEST(BuildingRows, ParseFootprintAndCraftables) {
  const auto bench = ReadRow<BuildingConfig>(
      R"({"Footprint": "3|2", "UnlockOptions": "plank|beam", "BuildingClass": "crafting", "RequiredPlayerLevel": 4})");
  EXPECT_EQ(bench.BoundingFootprint(), RegionPos(3, 2));
  EXPECT_THAT(bench.Craftables(), testing::ElementsAre("plank", "beam"));
  EXPECT_EQ(BuildingConfig::BuildingRushCostType(bench), RushCost::RushCostType::Crafting);
  EXPECT_EQ(bench.RequiredPlayerLevel, 4);
  // Exactly two numbers are required, and anything else gives no footprint instead of an
  // exception. RegionPos on its own is more lenient and would read "3|2|1" as (3, 2).
  for (const char* footprint : {"", "3", "3|2|1", "3|wide"}) {
    EXPECT_EQ(ReadRow<BuildingConfig>(fmt::format(R"({{"Footprint": "{}"}})", footprint)).BoundingFootprint(),
              std::nullopt);
  }
  EXPECT_EQ(BuildingConfig::BuildingRushCostType(BuildingConfig()), RushCost::RushCostType::Default);
}

// Three baskets of 50 hold 150, and three baskets with one unit per 20 each give 3 / 20 = 0.15.
TEST(BuildingRows, YieldAndRateCountAllBaskets) {
  const auto row = ReadRow<HarvesterConfig>(R"({"TimePerUnit": 20, "BasketCapacity": 50, "BasketCount": 3})");
  EXPECT_EQ(row.GetMaxYield(), 150);
  EXPECT_FLOAT_EQ(row.GetRate(), 0.15f);
}

TEST(EntityRows, AttributesMatchAsWholeWords) {
  const auto plane = ReadRow<EntityConfig>(R"({"Attributes": "Unit.AirBuilding..Cover", "Children": "wing,wheel"})");
  EXPECT_TRUE(plane.HasAttribute("AirBuilding"));
  // The two dots in a row enclose an empty word, which matches. A row without attributes has no
  // words at all, not even an empty one, as the last check shows.
  EXPECT_TRUE(plane.HasAttribute(""));
  EXPECT_FALSE(plane.HasAttribute("Air"));
  EXPECT_FALSE(plane.HasAttribute("unit"));
  EXPECT_TRUE(plane.IntersectsAttribute(std::vector<std::string>{"Ground", "Cover"}));
  EXPECT_THAT(plane.ChildrenArray(), testing::ElementsAre("wing", "wheel"));
  EXPECT_FALSE(ReadRow<EntityConfig>("{}").HasAttribute(""));
}

// A cell is either one effect for all targets or a list of pairs. In a list the last matching pair
// wins, a piece without a colon is skipped, and "Default" serves targets that no pair names.
TEST(EntityRows, HitEffectDependsOnTarget) {
  const struct {
    const char *cell, *target, *effect;
  } cases[] = {
      {"flash", "Unit.Ground", "flash"},
      {"Air:spark,Default:dust", "AirBuilding", "spark"},
      {"Air:spark,Default:dust", "Ground", "dust"},
      {"Air:spark", "Air", ""},  // a single pair only applies if its key is "Any"
      {"Air:spark,broken,Air:flame,Ground:dust", "Air", "flame"},
      {"Air:spark,Ground:dust", "Water", ""},
      {"", "Air", ""},
  };
  for (const auto& [cell, target, effect] : cases) {
    EXPECT_EQ(ReadRow<EntityFXConfig>(fmt::format(R"({{"HitFX": "{}"}})", cell)).GetHitFX(target), effect) << cell;
  }
}

// Long names are used because a copy of a short string may fit into the string object itself and
// would not be counted.
TEST(EntityRows, AttributeChecksDoNotAllocate) {
  const auto tank = ReadRow<EntityConfig>(R"({"Attributes": "Unit.Ground.Secondary.PrimaryDefensive"})");
  const auto effects = ReadRow<EntityFXConfig>(R"({"HitFX": "AirBuilding:a_spark_of_some_length,Default:dust"})");
  EXPECT_EQ(engine::CountAllocations([&] {
              EXPECT_TRUE(tank.HasAttribute("PrimaryDefensive"));
              EXPECT_FALSE(effects.GetHitFX("Unit.AirBuilding").empty());
              EXPECT_EQ(effects.GetHitFX(tank.Attributes), "dust");
            }),
            0);
}

TEST(EntityRows, SpawnsReadTheirLists) {
  const auto camp = ReadRow<SpawnConfig>(
      R"({"EntitySequence": "guard,captain", "SpawnCounts": "2,x", "Offset": "0,1.5,-2", "OffsetType": "World"})");
  EXPECT_EQ(camp.GetSpawnEntity(1), "captain");
  EXPECT_EQ(camp.GetSpawnCount(0), 2);
  // The bad count "x" does not prevent reading the row; it throws when it is asked for. An index
  // past the list throws another type, and a missing list of levels gives -1.
  EXPECT_THROW(camp.GetSpawnCount(1), std::runtime_error);
  EXPECT_THROW(camp.GetSpawnCount(2), std::out_of_range);
  EXPECT_EQ(camp.GetRelativeLevels(0), -1);
  EXPECT_EQ(camp.GetOffsetArray(), (std::array{0.0f, 1.5f, -2.0f}));
  EXPECT_TRUE(camp.IsWorldOffset());
}

TEST(AudioRows, EachClipPlaysOnceBeforeAnyRepeats) {
  const auto steps = ReadRow<AudioConfig>(R"({"url": ["a", "b", "c"], "volume": ["0.5", "1.0"], "percent": 100})");
  // Repeats the round because a single one could pass by chance. Three calls in a row must give
  // three different names, or the set would be smaller.
  for (int round = 0; round < 20; ++round) {
    const std::set<std::string> played = {steps.getAssetName(), steps.getAssetName(), steps.getAssetName()};
    EXPECT_EQ(played.size(), 3u);
    EXPECT_THAT(steps.getVolume(), testing::AllOf(testing::Ge(0.5f), testing::Lt(1.0f)));
    EXPECT_EQ(steps.getPitch(), 1);
    EXPECT_TRUE(steps.willPlay());
  }
  EXPECT_EQ(ReadRow<AudioConfig>(R"({"pitch": ["high", "low"]})").getPitch(), 1) << "a bad pitch must count as 1";
}

TEST(ProgressionRows, AchievementsPreferTheTextsOfTheFaction) {
  // Must exist before the first text is requested, although it is never passed to a row.
  LocalizerForTest localizer("Kovant");
  const auto bundle = ReadRow<AchievementBundleConfig>(R"({"id": "builder_1", "giverId": "elder"})");
  EXPECT_EQ(bundle.GetTagName(0), "ID_ACHIEVEMENT_BUILDER_1_TAG_NAME_1");
  // No key is registered yet, so the lookup falls back to the key without a faction and returns it
  // as the text.
  EXPECT_EQ(bundle.Name(), bundle.NameKey());
  localizer.keys = {"ID_ACHIEVEMENT_BUILDER_1_NAME_KOVANT"};
  EXPECT_EQ(bundle.Name(), "ID_ACHIEVEMENT_BUILDER_1_NAME_KOVANT");
  EXPECT_EQ(bundle.NameKey(), "ID_ACHIEVEMENT_BUILDER_1_NAME");
  EXPECT_EQ(bundle.GetSpecificGiverId(), "elder");
}

TEST(ProgressionRows, ResourcesAndQuestGiversDeriveTheirTextKeys) {
  LocalizerForTest localizer("Kovant");
  EXPECT_EQ(ReadRow<DisplayableResource>(R"({"id": "xp", "skinned": true})").FlavorName(),
            "ID_DISPLAYABLERESOURCE_XP_NAME_KOVANT");
  // The empty name is returned without asking the localizer.
  EXPECT_EQ(ReadRow<QuestsConfig>("{}").FlavorName(), "");
  EXPECT_EQ(ReadRow<QuestGiversConfig>(R"({"questGiverName": "ID_ELDER"})").FlavorName(), "ID_ELDER_Kovant");
}

}  // namespace
