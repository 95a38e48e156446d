/*
 * Checks the loot rules around a theft: which tags describe the target, how much a thief can
 * carry, what it takes from harvesters, bases and camps, which loot is displayed, and how loot
 * lists and reward multipliers are calculated. The tests share one small set of configs and a test
 * continent, on which they place armies, bases and objects. Loot is mostly compared in its
 * redeemer text form, so order and quantities count too.
 */
#include "client/rules/world/LootUtils.h"

#include <gmock/gmock.h>

#include <limits>

#include "client/rules/world/CombatRewardUtils.h"
#include "client/rules/world/ContinentForTest.h"

using testing::ElementsAre;

namespace WorldShared {
namespace {

LootUtils::Loot LootOf(std::string_view text) { return RedeemerObject::FromRedeemerString(text); }
std::string TextOf(const LootUtils::Loot& loot) { return RedeemerObject::ToRedeemerString(loot); }

// `data` is declared before `world`, so the configs are in place while the continent is built and
// outlive it.
struct LootUtilsTest : testing::Test {
  const DataForTest data{
      {"Items.json", R"({
        "wood": {"id": "wood", "rarity": "common", "stealWeight": 1, "factionSwap": "scrap"},
        "resin": {"id": "resin", "rarity": "common", "stealWeight": 1}})"},
      {"WorldHarvestables.json", R"({"grove": {"id": "grove", "activity": "SoloOnly", "factionData": {
        "Tehlani": {"type": "Wood", "reward": {"type": "inv", "data": "wood"},
                    "bonusRewards": [{"type": "inv", "data": "resin"}]},
        "Kovant": {"type": "Salvage", "reward": {}}}}})"},
      {"Commanders.json", R"({"oak": {"id": "oak", "classId": "gatherer", "faction": "Tehlani"},
                              "boss": {"id": "boss", "classId": "fighter", "faction": "RKovant"}})"},
      {"CommanderLevels.json", R"({"1": {"classId": "fighter", "level": 1, "stats": {"lootSteal": 3.9}}})"},
      {"world_harvesting.json", R"({"skillReqs": [10]})"},
      {"lootSteal.json", R"({"maxHarvestLootStealPercent": 0.5, "harvestingCategories": [{"phases": [{}]}],
        "playerBaseCategories": [{"phases": [{"distribution": "RandomToMax"}]}],
        "npcBaseCategories": [{"filter": {"redeemerData": "resin"}, "phases": [{}]}]})"},
      {"world_loot_profiles.json", R"({"lootProfiles": {
        "camp": {
          "patterns": [{"weight": 1, "drops": [{"cat": "goods", "count": 3}, {"cat": "goods", "count": 4},
                                               {"cat": "lost", "count": 1}, {"count": 1}]},
                       {"weight": 0, "drops": [{"cat": "never", "count": 1}]},
                       {"weight": 1, "drops": [{"cat": "goods", "count": 9}]}],
          "categories": {
            "goods": {"Tehlani": [{"type": "inv", "data": "wood"}], "hidden": [],
                      "Kovant": [{"type": "inv", "data": "scrap"}, {"type": "inv", "data": "bolt"}]},
            "never": {"Tehlani": [{"type": "inv", "data": "gold"}]}}},
        "empty": {}}})"},
      {"commanderRewards.json", R"({"CombatLoot": {"Multipliers": {
        "sc": {"Data": [{"ArmyPowerRatio": 1.5, "Value": 0.8}, {"ArmyPowerRatio": 3, "Value": 0.5}]},
        "xp": {"Data": [{"ArmyPowerRatio": 2, "Value": 0.7}, {"ArmyPowerRatio": 0.5, "Value": 1.2}]}}}})"}};
  ContinentForTest world{"j\n"};
};

TEST_F(LootUtilsTest, TagsDescribeTheTarget) {
  EntityData& base = world.AddBase({1, 0}, world.enemy);
  EntityData& army = world.AddArmy({2, 0}, world.computer, "boss");
  ObjectData& grove = world.Add(ObjectType::Harvestable, {2, 0}, "grove");
  ObjectData camp;
  camp.type = ObjectType::Attackable;
  camp.commanderId = "boss";
  const auto tags = [&](const EntityData* entity, const ObjectData* object) {
    return LootUtils::LootStealTags(entity, object, EntityFaction::Tehlani);
  };
  EXPECT_THAT(tags(&base, nullptr), ElementsAre("attacking", "player", "base"));
  // The object takes precedence over the entity: the base's "player" and "base" are gone, and the
  // faction comes from the camp's commander.
  EXPECT_THAT(tags(&base, &camp), ElementsAre("attacking", "npc", "RKovant"));
  // The army and the grove stand on the same field, so the tags of both are listed, the army's
  // first. "Wood" is the grove's type for the Tehlani.
  EXPECT_THAT(LootUtils::LootStealTags(world, army.pos.next, EntityFaction::Tehlani),
              ElementsAre("attacking", "npc", "RKovant", "wmh", "Wood", "grove"));
  // Without a harvestable config, only the general tag remains.
  grove.configId = "unknown";
  EXPECT_THAT(tags(nullptr, &grove), ElementsAre("attacking"));
}

TEST_F(LootUtilsTest, ThievesTakeAsMuchAsTheyCanCarry) {
  EntityData& victim = world.AddArmy({0, 0}, world.me, "oak");
  EntityData& thief = world.AddArmy({0, 0}, world.enemy, "boss");
  LootUtils::Loot kept, stolen;
  // The victim has no harvest data yet, so there is nothing to steal.
  EXPECT_FALSE(LootUtils::CalcStolenLootRedeemsForHarvester(world, victim, thief, kept, stolen));

  HarvestData& harvest = victim.harvestData.emplace();
  harvest.harvestableId = "grove";
  harvest.initialQuantity = 7;
  harvest.initialDuration = 7000;
  // The harvest ends right now, so the full 7 wood count as gathered, plus one bonus resin.
  harvest.endTS = world.now;
  harvest.bonusQuantities = {1};
  // The config limits theft to half, rounded up for each kind: 4 of 7 wood and 1 of 1 resin, even
  // with a capacity of 99. A Kovant thief gets the wood as scrap, while the victim's remainder
  // stays wood.
  const struct {
    EntityFaction thief;
    int lootSteal;
    const char* stolen;
    const char* kept;
  } cases[] = {
      {EntityFaction::Tehlani, 99, "redeemer[inv:wood:4],redeemer[inv:resin:1]", "redeemer[inv:wood:3]"},
      {EntityFaction::Kovant, 2, "redeemer[inv:scrap:2]", "redeemer[inv:wood:5],redeemer[inv:resin:1]"},
      {EntityFaction::Kovant, 0, "", "redeemer[inv:wood:7],redeemer[inv:resin:1]"},
  };
  for (const auto& it : cases) {
    // Both lists still hold the previous case, so the call has to replace their content.
    const bool isAny = LootUtils::CalcStolenLootRedeemsForHarvest(world, victim, it.thief, it.lootSteal, kept, stolen);
    EXPECT_EQ(isAny, it.stolen[0] != '\0');
    EXPECT_EQ(TextOf(stolen), it.stolen);
    EXPECT_EQ(TextOf(kept), it.kept);
  }

  // How much a thief can carry depends on its commander, the ground and the target.
  EXPECT_EQ(LootUtils::GetLootSteal(world, thief), 3);
  // The commander's 3.9 gives a capacity of 3. The first attribute makes it 13.9, cut to 13, and
  // the second counts only with the "attacking" tag.
  thief.attributes = {{"stat.lootSteal", 10, 0, StackType::Add, {"Jungle"}, {}},
                      {"stat.lootSteal", 100, 0, StackType::Percent, {"attacking"}, {}}};
  EXPECT_EQ(LootUtils::GetLootSteal(world, thief), 13);
  // The percentage applies to the commander's value alone: 3.9 * 2 + 10 = 17.8, cut to 17. Applied
  // to the sum, it would give 27.
  EXPECT_EQ(LootUtils::GetLootSteal(world, thief, {"attacking"}), 17);
  EXPECT_TRUE(LootUtils::CalcStolenLootRedeemsForHarvester(world, victim, thief, kept, stolen));
  EXPECT_EQ(TextOf(stolen), "redeemer[inv:scrap:4],redeemer[inv:resin:1]");
  // Away from its old field the thief loses the bonus tied to "Jungle".
  world.MoveTo(thief, {5, 5});
  EXPECT_EQ(LootUtils::GetLootSteal(world, thief), 3);
}

TEST_F(LootUtilsTest, PlayerAndNPCBasesHaveSeparateRules) {
  const LootUtils::Loot loot = LootOf("inv:wood:5,inv:resin:5");
  // The rules for NPC bases accept only resin, so the wood stays although it comes first.
  EXPECT_EQ(TextOf(LootUtils::CalcStolenLootRedeemsForBase(loot, 3, false)), "redeemer[inv:resin:3]");
  for (int i = 0; i < 2; ++i) {  // the calculation leaves the available loot unchanged
    // Player bases use the random strategy, so only the number of entries is certain. It reduces
    // the list it works on, and if that were `loot` itself, the second round would find nothing.
    EXPECT_EQ(LootUtils::CalcStolenLootRedeemsForBase(loot, std::numeric_limits<std::int64_t>::max(), true).size(), 2u);
  }
}

TEST_F(LootUtilsTest, TargetsHaveLootForEachFaction) {
  // Patterns are drawn at random, hence the repetition. The first gives 3 + 4 = 7 goods in one
  // entry, the other 9. The pattern of weight 0 must not appear, and drops with an unknown or no
  // category add nothing.
  for (int i = 0; i < 30; ++i) {
    const LootTable loot = LootUtils::GenerateWorldNPCLoot("camp");
    ASSERT_EQ(loot.size(), 2u);
    EXPECT_THAT(TextOf(loot.At("Tehlani")), testing::AnyOf("redeemer[inv:wood:7]", "redeemer[inv:wood:9]"));
    std::int64_t count = 0;
    // Kovant goods can be scrap or bolts, so only their sum is certain. It equals the Tehlani
    // count because both come from the same pattern.
    for (const RedeemerObject& entry : loot.At("Kovant")) count += entry.quantity;
    EXPECT_EQ(count, loot.At("Tehlani")[0].quantity);
  }
  EXPECT_TRUE(LootUtils::GenerateWorldNPCLoot("empty").empty());
  EXPECT_TRUE(LootUtils::GenerateWorldNPCLoot("unknown").empty());

  ObjectData& camp = world.Add(ObjectType::Attackable, {0, 0}, "camp");
  const EntityData& thief = world.AddArmy({0, 0});
  EXPECT_EQ(LootUtils::CalcStolenLootRedeemsForNPC(world, camp, thief), nullptr);
  LootTable& loot = camp.lootData.emplace();
  EXPECT_EQ(LootUtils::CalcStolenLootRedeemsForNPC(world, camp, thief), nullptr);
  loot.Add("Tehlani", LootOf("inv:wood:1"));
  // Compares pointers: the result is the camp's own list for the thief's faction. Before, both a
  // camp without loot data and one without that faction gave null.
  EXPECT_EQ(LootUtils::CalcStolenLootRedeemsForNPC(world, camp, thief), loot.Find("Tehlani"));
}

TEST_F(LootUtilsTest, HiddenLootIsNotShown) {
  LootTable loot;
  const auto shownLoot = [&](std::string_view faction) { return TextOf(LootUtils::GetDisplableLoot(faction, &loot)); };
  EXPECT_EQ(TextOf(LootUtils::GetDisplableLoot("Tehlani", nullptr)), "");
  loot.Add("PerParticipant", LootOf("inv:map:1,inv:key:1"));
  EXPECT_EQ(shownLoot("Tehlani"), "");
  loot.Add("Tehlani", LootOf("inv:wood:1,inv:key:2"));
  EXPECT_EQ(shownLoot("Tehlani"), "redeemer[inv:wood:1],redeemer[inv:key:2]");
  // A "hidden" list changes two things: its kinds vanish whatever their quantity, so 9 hidden keys
  // remove the 2 shown, and the loot per participant now appears.
  loot.Add("hidden", LootOf("inv:key:9"));
  EXPECT_EQ(shownLoot("Tehlani"), "redeemer[inv:wood:1],redeemer[inv:map:1]");
  EXPECT_EQ(shownLoot("Kovant"), "redeemer[inv:map:1]");
}

TEST_F(LootUtilsTest, LootListsMergeAndSubtract) {
  const LootUtils::Loot loot{{"inv", "wood", 1, {}, "a"}, {"res", "wood", 2, {}, "a"}, {"inv", "wood", 4, {}, "b"}};
  LootUtils::Loot joined = LootUtils::CoalesceLootRedeems(loot, /*includeSource=*/false);
  EXPECT_EQ(TextOf(joined), "redeemer[inv:wood:5],redeemer[res:wood:2]");
  // A merged entry keeps the source of the first one.
  EXPECT_EQ(joined[0].source, "a");
  EXPECT_EQ(LootUtils::CoalesceLootRedeems(loot, true), loot);
  LootUtils::RemoveLootFromList({"inv", "wood", 3}, joined);
  // Asking for 3 of 2 removes the entry instead of leaving a negative quantity, and the repeated
  // call finds nothing to remove.
  LootUtils::RemoveLootFromList({"res", "wood", 3}, joined);
  LootUtils::RemoveLootFromList({"res", "wood", 3}, joined);
  EXPECT_EQ(TextOf(joined), "redeemer[inv:wood:2]");
}

TEST_F(LootUtilsTest, RewardMultipliersDependOnArmyPowers) {
  // The ratio must exceed a threshold: exactly 3 still gets the value for 1.5.
  EXPECT_EQ(CombatRewardUtils::GetMultiplier("sc", 30, 10), 0.8f);
  // Any power against none counts as above all thresholds, but none against none gives the neutral
  // 1.
  EXPECT_EQ(CombatRewardUtils::GetMultiplier("sc", 1, 0), 0.5f);
  EXPECT_EQ(CombatRewardUtils::GetMultiplier("sc", 0, 0), 1);
  // At 25 to 10 the ratio 2.5 gives 0.8 for sc and 0.7 for xp, so 0.7 is the lowest. At 10 to 10
  // xp would be 1.2, but sc has no matching row and counts as 1. The rows of xp are listed in
  // descending order, so the lookup cannot rely on ascending ones.
  for (const auto& [mine, lowest] : {std::pair(40, 0.5f), {25, 0.7f}, {18, 0.8f}, {10, 1.0f}, {4, 1.0f}}) {
    EXPECT_EQ(CombatRewardUtils::GetLowestCombatRewardMultiplier(mine, 10), lowest) << mine;
  }
  const DataForTest none{};
  EXPECT_EQ(CombatRewardUtils::GetLowestCombatRewardMultiplier(40, 10), 1);
}

}  // namespace
}  // namespace WorldShared
