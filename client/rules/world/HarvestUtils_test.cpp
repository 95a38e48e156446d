/*
 * Checks the harvest rules against a small set of tables: who may harvest, how tiers and stats set
 * quantity and speed, how much is collected at a given moment, and which loot and marks result.
 * The fixture loads the tables and builds a world with a base and an army, which the tests then
 * change. Progress is set by placing endTS relative to world.now, not by waiting. Expected values
 * follow from the numbers in the tables, so both must change together.
 */
#include "client/rules/world/HarvestUtils.h"

#include <gmock/gmock.h>

#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CommanderRewards.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/ContinentForTest.h"
#include "client/rules/world/HarvestMarks.h"

using testing::ElementsAre;

namespace WorldShared {
namespace {

struct HarvestUtilsTest : testing::Test {
  HarvestUtilsTest() { SetCommonsLevel(8); }

  void SetCommonsLevel(double level) {
    base.attributes = {{std::string(EntityAttribute::COMMONS_LEVEL), level, 0, StackType::Add, {}, {}}};
  }
  static const WorldHarvestableConfig& Row(std::string_view id) {
    return *WorldRulesFacade::Instance().GetWorldHarvestableConfig(id);
  }
  // Lets the army harvest, with `remaining` milliseconds to go.
  HarvestData& Harvest(std::int32_t units, std::int32_t duration, std::int64_t remaining) {
    // emplace() discards an earlier harvest along with its skill, flags and loot counters, so the
    // cases of a loop don't affect one another. A reference from an earlier call must not be used
    // any more.
    HarvestData& harvest = army.harvestData.emplace();
    harvest.harvestableId = "grove";
    harvest.initialQuantity = units;
    harvest.initialDuration = duration;
    harvest.endTS = world.now + remaining;
    return harvest;
  }
  std::string Loot(EntityFaction faction) {
    return RedeemerObject::ToRedeemerString(HarvestUtils::CalcLootRedeems(world, army, faction));
  }

  // grove is for single armies, forest for rallies and meadow for both. meadow brings its own
  // seconds and quantity, which the tests expect in place of the lists in world_harvesting.json.
  const DataForTest data{{"WorldHarvestables.json", R"({
        "grove": {"id": "grove", "activity": "SoloOnly", "minCommonsLevel": 6, "factionData": {
          "Tehlani": {"type": "Wood", "reward": {"type": "inv", "data": "wood"}, "bonusRewards": [
            {"type": "inv", "data": "resin"}, {"type": "inv", "data": "amber"}, {"type": "inv", "data": "root"}]},
          "Kovant": {"type": "Salvage", "reward": {"type": "inv", "data": "iron"}, "bonusRewards": []}}},
        "forest": {"id": "forest", "activity": "RallyOnly", "minCommonsLevel": 12, "factionData": {
          "Tehlani": {"type": "Wood", "reward": {}}, "Kovant": {"reward": {}}}},
        "meadow": {"id": "meadow", "activity": "Any", "secondsPerLoot": 60, "quantityPerTier": [7], "factionData": {
          "Tehlani": {"type": "Plant", "reward": {}}, "Kovant": {"reward": {}}}}})"},
                         {"Unlocks.json", R"({"harvestRallyTehlani": {
        "RequiredBuildingType": ["CommonsTehlani"], "RequiredBuildingLevel": [8]}})"},
                         {"Commanders.json", R"({"oak": {"id": "oak", "classId": "gatherer"}})"},
                         {"CommanderLevels.json", R"({
        "1": {"classId": "gatherer", "level": 1, "stats": {"woodSpeed": 10}},
        "2": {"classId": "gatherer", "level": 2, "stats": {"woodSpeed": 30}},
        "3": {"classId": "gatherer", "level": 3, "stats": {"woodSpeed": 41}},
        "4": {"classId": "gatherer", "level": 4, "stats": {"woodSpeed": 100}}})"},
                         {"world_harvesting.json", R"({
        "minCommanderLevels": [5, 10], "secondsPerLootPerTier": [3, 4], "quantityPerTier": [100, 200],
        "rallyQuantityPerTier": [500, 900], "skillReqs": [200, 50],
        "rallyHarvestSpeedCurve": [{"stat": 0, "scaler": 0.5}, {"stat": 100, "scaler": 1}]})"},
                         {"commanderRewards.json", R"({
        "HarvestMarks": {"SecondsPerMark": 60, "Redeemers": {"Wood": {"type": "res", "data": "xp"}}},
        "RallyHarvestMarks": {"SecondsPerMark": 60, "Redeemers": {"Wood": {"type": "res", "data": "xp"}}}})"}};
  ContinentForTest world;
  // Both references point into world, which must therefore be declared before them.
  EntityData& base = world.AddBase({0, 0});
  EntityData& army = world.AddArmy({3, 3}, world.me, "oak");
};

TEST_F(HarvestUtilsTest, ArmiesCanHarvestWhatIsUnlocked) {
  // forest refuses a single army even at level 20, but admits a rally from level 8, the level in
  // harvestRallyTehlani, although its row says 12. Of the quantities tried only 0 blocks; -1
  // doesn't.
  const struct {
    const char* harvestable;
    bool isRally;
    int commonsLevel, quantity;
    std::int64_t aid;
    bool canHarvest;
  } cases[] = {
      {"grove", false, 6, 1, 0, true},    {"grove", false, 5, 1, 0, false}, {"grove", true, 6, 1, 0, false},
      {"forest", false, 20, 1, 0, false}, {"forest", true, 7, 1, 0, false}, {"forest", true, 8, 1, 0, true},
      {"meadow", false, 8, 1, 0, true},   {"meadow", true, 8, 1, 0, true},  {"meadow", true, 8, 0, 0, false},
      {"meadow", true, 8, -1, 0, true},   {"meadow", true, 8, 1, 10, true}, {"meadow", true, 8, 1, 20, false},
  };
  ObjectData& harvestable = world.Add(ObjectType::Harvestable, {3, 3}, "");
  for (const auto& it : cases) {
    harvestable.configId = it.harvestable;
    harvestable.quantity = it.quantity;
    harvestable.aid = it.aid;
    SetCommonsLevel(it.commonsLevel);
    // Drops the group that an earlier rally case left, or the solo cases after it would be tested
    // as rallies.
    army.groupData.reset();
    if (it.isRally) world.AddGroup(army, {&army});
    EXPECT_EQ(HarvestUtils::CanHarvest(world, army, harvestable), it.canHarvest)
        << it.harvestable << " rally=" << it.isRally << " level=" << it.commonsLevel << " left=" << it.quantity
        << " aid=" << it.aid;
  }
  EXPECT_FALSE(HarvestUtils::QualifiedForHarvest(world, base, harvestable));

  // For display, a higher level may be required.
  std::int32_t level = 0;
  EXPECT_TRUE(HarvestUtils::IsUnlocked(Row("forest"), 8, EntityFaction::Tehlani));
  EXPECT_FALSE(HarvestUtils::IsUnlocked(Row("forest"), 8, EntityFaction::Tehlani, level));
  EXPECT_EQ(level, 12);
}

TEST_F(HarvestUtilsTest, TiersDetermineQuantityAndDuration) {
  // Each entry of minCommanderLevels that is reached adds a tier to the first one: level 9 passes
  // 5 but not 10, hence tier 2.
  for (const auto& [level, tier] : {std::pair(4, 1), {5, 2}, {9, 2}, {10, 3}, {99, 3}}) {
    army.level = level;
    EXPECT_EQ(HarvestUtils::MaxHarvestTierForCommander(army), tier) << level;
  }
  constexpr int kDay = 86400;
  // A tier outside the lists takes the nearest quantity but a full day per loot: grove at tier 3
  // has 200 units, as at tier 2, but needs 86400 seconds. forest reads rallyQuantityPerTier, thus
  // 900 at tier 2.
  const struct {
    const char* harvestable;
    int tier, quantity, seconds;
  } cases[] = {
      {.harvestable = "grove", .tier = 0, .quantity = 100, .seconds = kDay},
      {.harvestable = "grove", .tier = 1, .quantity = 100, .seconds = 3},
      {.harvestable = "grove", .tier = 2, .quantity = 200, .seconds = 4},
      {.harvestable = "grove", .tier = 3, .quantity = 200, .seconds = kDay},
      {.harvestable = "grove", .tier = -1, .quantity = 100, .seconds = kDay},
      {.harvestable = "forest", .tier = 2, .quantity = 900, .seconds = 4},
      {.harvestable = "meadow", .tier = 0, .quantity = 7, .seconds = 60},
      {.harvestable = "meadow", .tier = 9, .quantity = 7, .seconds = 60},
  };
  for (const auto& it : cases) {
    EXPECT_EQ(HarvestUtils::GetInitialQuantity(Row(it.harvestable), it.tier), it.quantity) << it.harvestable << it.tier;
    EXPECT_EQ(HarvestUtils::GetSecondsPerLoot(Row(it.harvestable), it.tier), it.seconds) << it.harvestable << it.tier;
  }
  ObjectData& meadow = world.Add(ObjectType::Harvestable, {3, 3}, "meadow");
  meadow.quantity = 10;
  // 10 units at meadow's 60 s make 600000 ms, and a stat of 100 halves that. A bonus of 25 percent
  // makes 12.5 units, of which 12 count.
  EXPECT_EQ(HarvestUtils::GetHarvestDurationMS(world, meadow, 0.0f), 600'000);
  EXPECT_EQ(HarvestUtils::GetHarvestDurationMS(world, meadow, 100.0f), 300'000);
  EXPECT_EQ(HarvestUtils::GetInitialQuantityIncludingBonus(meadow, 25), 12);
}

TEST_F(HarvestUtilsTest, RallySpeedIsBestArmyPlusContributions) {
  army.level = 3;
  EntityData& second = world.AddArmy({3, 3}, world.ally, "oak");
  EntityData& third = world.AddArmy({3, 3}, world.ally, "oak");
  second.level = 2;
  GroupData& group = world.AddGroup(army, {&third, &army, &second});
  group.participants.emplace_back("far away", 103, 0, ParticipantState::Waiting);
  const auto speed = [&](std::optional<float> joiner = {}) {
    return HarvestUtils::GetHarvestSpeed(world, army, Row("forest"), joiner);
  };
  // The fastest army counts in full; the others are scaled by rallyHarvestSpeedCurve and rounded
  // up. 30 lies 0.3 of the way from 0.5 to 1, so its factor is 0.65 and it adds 19.5, thus 20; 10
  // adds 5.5, thus 6. The waiting participant adds nothing.
  EXPECT_EQ(speed(), 41 + 20 + 6);
  EXPECT_EQ(speed(15), 41 + 20 + 6 + 9);
  // A joiner of 50 becomes the fastest, and the army's 41 drops to a contribution: 41 * 0.705 =
  // 28.9, thus 29.
  EXPECT_EQ(speed(50), 50 + 20 + 6 + 29);
  group.participants.clear();
  EXPECT_EQ(speed(50), 50);

  const std::vector<WorldHarvesting::HarvestStatTier> curve{{10, 0.5f}, {100, 1}};
  // 50 lies 40/90 of the way up this curve, so its factor of 0.722 gives 36.1, rounded up to 37.
  for (const auto& [stat, adds] : {std::pair(5.0f, 3.0f), {50, 37}, {100, 100}, {150, 0}}) {
    EXPECT_EQ(HarvestUtils::GetParticipantStatContribution(stat, curve), adds) << stat;
  }
  EXPECT_EQ(HarvestUtils::GetParticipantStatContribution(50, {}), 1);
}

TEST_F(HarvestUtilsTest, BonusesApplyIfTheirTagsMatch) {
  army.level = 4;
  EXPECT_THAT(HarvestUtils::GetHarvestTags(army, Row("forest")),
              ElementsAre("wmh", "Wood", "forest", "oak", "gatherer", "rally"));
  // A bonus counts only if all its tags occur among the harvest's. For grove the speed of 100
  // grows by 50 percent and then by 7, to 157; forest carries rally instead of solo, which leaves
  // 107.
  army.attributes = {{"stat.woodSpeed", 50, 0, StackType::Percent, {"wmh", "solo"}, {}},
                     {"stat.woodSpeed", 7, 0, StackType::Add, {"gatherer"}, {}},
                     {"stat.woodSpeed", 1000, 0, StackType::Add, {"attacking"}, {}}};
  EXPECT_EQ(HarvestUtils::GetHarvestSpeed(world, army, Row("grove")), 157);
  EXPECT_EQ(HarvestUtils::GetHarvestSpeed(world, army, Row("forest")), 107);
}

TEST_F(HarvestUtilsTest, UnitsAreCollectedOneByOne) {
  // 1999 ms is less than the 60000 ms of one unit, so one unit is still open and 9 are collected.
  // In the last row 3 ms for 10 units are raised to 1 ms each, so 2 ms leave 2 units open.
  const struct {
    int units, duration, remaining, collected, seconds;
  } cases[] = {
      {.units = 10, .duration = 600'000, .remaining = 300'000, .collected = 5, .seconds = 300},
      {.units = 10, .duration = 600'000, .remaining = 1999, .collected = 9, .seconds = 1},
      {.units = 10, .duration = 600'000, .remaining = 1, .collected = 9, .seconds = 0},
      {.units = 10, .duration = 600'000, .remaining = 0, .collected = 10, .seconds = 0},
      {.units = 10, .duration = 600'000, .remaining = -5000, .collected = 10, .seconds = 0},
      {.units = 3, .duration = 1000, .remaining = 1000, .collected = -1, .seconds = 1},
      {.units = 0, .duration = 600'000, .remaining = 300'000, .collected = 0, .seconds = 300},
      {.units = 10, .duration = 3, .remaining = 2, .collected = 8, .seconds = 0},
  };
  for (const auto& it : cases) {
    Harvest(it.units, it.duration, it.remaining);
    EXPECT_EQ(HarvestUtils::GetQuantityCollected(world, army), it.collected) << it.units << " " << it.remaining;
    EXPECT_EQ(HarvestUtils::GetSecondsRemaining(world, army), it.seconds) << it.units << " " << it.remaining;
    EXPECT_EQ(HarvestUtils::IsHarvestComplete(world, army), it.remaining <= 0);
  }
  army.level = 4;  // twice as fast, so 5 of 10 minutes count as 10
  Harvest(10, 600'000, 300'000);
  EXPECT_EQ(HarvestUtils::GetPartialRewardSeconds(world, army), 600);

  army.harvestData.reset();
  EXPECT_FALSE(HarvestUtils::IsHarvestComplete(world, army));
  EXPECT_THAT([&] { HarvestUtils::GetQuantityCollected(world, army); },
              testing::ThrowsMessage<std::runtime_error>("no harvestData for eid = " + army.eid));
}

TEST_F(HarvestUtilsTest, SkillYieldsBonusAtRegularIntervals) {
  const auto rolls = [](float skill, int flags) {
    return HarvestUtils::CalcPredictableBonusLoot(skill, 8, flags, {200, 50, 25}).data;
  };
  EXPECT_THAT(rolls(50, 0b001), ElementsAre(0, 0, 0, 1, 0, 0, 0, 1));
  // Each number is a byte of quality bits. Skill 50 against 25 is capped at one item per roll and
  // sets bit 2, worth 4; every fourth roll adds bit 0 for the requirement of 200, making 5.
  EXPECT_THAT(rolls(50, 0b101), ElementsAre(4, 4, 4, 5, 4, 4, 4, 5));
  EXPECT_THAT(rolls(50, 0), testing::Each(0));
  EXPECT_THROW(rolls(50, 256), std::runtime_error);

  // units is the number collected and counted the number already covered by before. The first case
  // adds rolls 0 to 7: two items at requirement 200 and eight at 50. With 5 collected and 3
  // counted, the range from 3 to 2 is empty and nothing is added.
  const struct {
    int units, counted;
    std::vector<std::int32_t> before, after;
  } cases[] = {{8, 0, {1, 0}, {3, 8}}, {8, 2, {1, 0}, {2, 4}}, {5, 3, {1, 0}, {1, 0}}, {8, 0, {}, {}}};
  for (const auto& it : cases) {
    HarvestData& harvest = Harvest(8, 8000, (8 - it.units) * 1000);
    harvest.skill = 50;
    harvest.bonusFlags = 0b11;
    harvest.lootQuantity = it.counted;
    harvest.bonusQuantities = it.before;
    EXPECT_EQ(HarvestUtils::GetBonusLootCollected(world, army), it.after) << it.units << " " << it.counted;
  }
}

TEST_F(HarvestUtilsTest, LootDependsOnFaction) {
  HarvestData& harvest = Harvest(8, 8000, 3000);
  // The fourth count has no matching entry among grove's three bonusRewards, so it doesn't show up
  // as loot, yet GetHighestBonusQuality still sees it and returns 4.
  harvest.bonusQuantities = {0, 2, 0, 9};
  EXPECT_EQ(Loot(EntityFaction::Tehlani), "redeemer[inv:wood:5],redeemer[inv:amber:2]");
  EXPECT_EQ(Loot(EntityFaction::Kovant), "redeemer[inv:iron:5]");
  EXPECT_EQ(HarvestUtils::GetHighestBonusQuality(world, army), 4);
  harvest.endTS = world.now + 8000;
  harvest.bonusQuantities = {};
  EXPECT_EQ(Loot(EntityFaction::Tehlani), "");
  EXPECT_EQ(HarvestUtils::GetHighestBonusQuality(world, army), 1);

  ObjectData& grove = world.Add(ObjectType::Harvestable, {3, 3}, "grove");
  for (const auto& [tier, count] : {std::pair(0, 0u), {1, 0u}, {3, 2u}, {9, 3u}}) {
    grove.tier = tier;
    EXPECT_EQ(HarvestUtils::GetAvailableBonusLoot(world, grove, EntityFaction::Tehlani).size(), count) << tier;
  }
  EXPECT_EQ(HarvestUtils::GetCommonLoot(grove, EntityFaction::Kovant)->data, "iron");
  EXPECT_EQ(HarvestUtils::GetCommonLoot(grove, EntityFaction::Neutral), nullptr);
  // amber is a bonus reward, so the search has to cover more than the common one. Comparing
  // addresses shows that the row itself is returned.
  EXPECT_EQ(HarvestUtils::FindHarvestableConfigWithItem("amber"), &Row("grove"));
  EXPECT_EQ(HarvestUtils::FindHarvestableConfigWithItem("gold"), nullptr);
}

TEST_F(HarvestUtilsTest, LongHarvestsEarnMarks) {
  CommanderRewards::MarkInfo info;
  info.SecondsPerMark = 60;
  info.Redeemers.Add("Wood", {"mark", "oak", 1});
  // info is captured by reference, so the changes further down apply to later calls. The
  // multiplier of 1.5 has no effect until AffectedByBuffs is set; then 180 s give 3 marks, and 4.5
  // becomes 4.
  const auto marks = [&](int seconds, std::string_view type = "Wood") {
    std::vector<RedeemerObject> redeems;
    HarvestUtils::CalcHarvestMarkRewards(1.5f, seconds, info, type, redeems);
    return RedeemerObject::ToRedeemerString(redeems);
  };
  EXPECT_EQ(marks(29), "");
  EXPECT_EQ(marks(150), "redeemer[mark:oak:2]");
  EXPECT_EQ(marks(210), "redeemer[mark:oak:4]");
  EXPECT_EQ(marks(210, "Salvage"), "");
  info.AffectedByBuffs = true;
  EXPECT_EQ(marks(180), "redeemer[mark:oak:4]");
  info.SecondsPerMark = 0;
  EXPECT_EQ(marks(180), "");
}

TEST_F(HarvestUtilsTest, RalliesEarnMoreMarks) {
  const auto marks = [&](const char* harvestable) {
    std::vector<RedeemerObject> redeems;
    HarvestMarks::Add(world.continent(), Row(harvestable), 1, 600, EntityFaction::Tehlani, 1, redeems);
    return RedeemerObject::ToRedeemerString(redeems);
  };
  EXPECT_EQ(marks("grove"), "redeemer[res:xp:30]");
  // A rally row draws on HarvestMarks and RallyHarvestMarks alike, and the two rewards stay
  // separate entries despite their equal type and data.
  EXPECT_EQ(marks("forest"), "redeemer[res:xp:30],redeemer[res:xp:30]");
}

}  // namespace
}  // namespace WorldShared
