/*
 * Checks the tags given to a fighter and to a battle's outcome, the difficulty chosen from two
 * army powers, and the commander's health worked out from buildings. The fixture supplies small
 * balance tables and a tiny map, and the tests place armies, bases and objects on it. Tags are
 * compared as one joined string, so their order matters as much as their presence. Within a test
 * the steps build on each other: an army moved or grouped in one step stays so in the next.
 */
#include <gmock/gmock.h>

#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/ContinentForTest.h"

using testing::ElementsAre;

namespace WorldShared {
namespace {

struct CombatTagsTest : testing::Test {
  // Joins the tags with single spaces, so a missing, extra or misplaced tag shows up in one
  // comparison.
  std::string TagsOf(const EntityData& fighter, const EntityData* opponent = nullptr) {
    std::string joined;
    for (const std::string& tag : CombatUtils::GetCombatTags(world, fighter, opponent)) {
      joined += (joined.empty() ? "" : " ") + tag;
    }
    return joined;
  }

  // Declared before `world`, so it is constructed first and destroyed last. The ids "grove", "oak"
  // and "boss" used below come from these tables.
  const DataForTest data{
      {"WorldHarvestables.json", R"({"grove": {"id": "grove", "activity": "SoloOnly", "factionData": {
        "Tehlani": {"type": "Wood", "reward": {}}, "Kovant": {"type": "Salvage", "reward": {}}}}})"},
      {"Commanders.json", R"({"oak": {"id": "oak", "classId": "gatherer", "faction": "Tehlani"},
                              "boss": {"id": "boss", "classId": "fighter", "faction": "RKovant"}})"},
      {"global_values.json", R"({"ArmyPowerDifficulties": [
        {"Id": "Hard", "Ratio": 0.5}, {"Id": "Even", "Ratio": 1}, {"Id": "Easy", "Ratio": 2}]})"}};
  ContinentForTest world{"j\n"};
};

TEST_F(CombatTagsTest, DescribeHexAndOpponent) {
  EntityData& army = world.AddArmy({0, 0}, world.me, "oak");
  // The army is alone on the hex and so counts as its owner, which makes it the defender.
  EXPECT_EQ(TagsOf(army), "combatBuff Jungle player gatherer solo defending");

  world.MoveTo(army, {4, 0});
  world.Add(ObjectType::Attackable, {4, 0}, "camp").commanderId = "boss";
  // The army still has the hex to itself, but the camp turns it into an attacker. "RKovant" comes
  // from the camp's commander, as no opponent is passed.
  EXPECT_EQ(TagsOf(army), "combatBuff Plains npc RKovant gatherer solo attacking");

  world.MoveTo(army, {6, 0});
  EntityData& harvester = world.AddArmy({6, 0}, world.enemy);
  // Arriving one tick before the army makes the harvester the owner of the hex, so the army's role
  // becomes "attacking".
  harvester.pos.nextTS = army.pos.nextTS - 1;
  harvester.pos.prevTS = harvester.pos.nextTS;
  world.Add(ObjectType::Harvestable, {6, 0}, "grove");
  EXPECT_EQ(TagsOf(army), "combatBuff Plains harvest player gatherer solo attacking");
  // Now the owner gathers, which adds the detailed tags for the army too. The army gets "Wood" and
  // the harvester "Salvage", each by its own faction. The first "solo" comes from the harvest
  // tags, the second from the army's role.
  harvester.harvestData.emplace();
  EXPECT_EQ(TagsOf(army), "combatBuff Plains harvest wmh Wood grove solo player gatherer solo attacking");
  EXPECT_EQ(TagsOf(harvester, &army), "combatBuff Plains harvest wmh Salvage grove solo player Tehlani solo defending");
}

TEST_F(CombatTagsTest, DescribeTheOwnerOfTheBase) {
  EntityData& army = world.AddArmy({0, 0}, world.me, "oak");
  EntityData& ownBase = world.AddBase({1, 0});
  world.AddBase({2, 0}, world.ally);
  EntityData& enemyBase = world.AddBase({3, 0}, world.enemy);
  EXPECT_EQ(TagsOf(ownBase), "combatBuff Plains player defending myBase base");
  // The number is the column of the base to visit: the player's own at 1, the ally's at 2 and the
  // enemy's at 3.
  for (const auto& [q, tags] :
       {std::pair(1, "attacking base myBase"), {2, "attacking base allyBase"}, {3, "attacking base enemyBase"}}) {
    world.MoveTo(army, {q, 0});
    EXPECT_EQ(TagsOf(army), std::string("combatBuff Plains player gatherer solo ") + tags);
  }
  // Armies in the owner's group defend, and those in another group attack.
  world.AddGroup(enemyBase, {&army});
  // The role follows the group, but the relation still compares the army with the base's owner,
  // hence "defending" together with "enemyBase".
  EXPECT_EQ(TagsOf(army), "combatBuff Plains player gatherer rally defending base enemyBase");
  // Without this the army would still take part in the base's group as well as in its own.
  enemyBase.groupData.reset();
  world.AddGroup(army, {&army});
  // Works on a copy, so the commander given to the opponent does not change the base in the world.
  EntityData opponent = enemyBase;
  opponent.configId = "boss";
  EXPECT_EQ(TagsOf(army, &opponent), "combatBuff Plains player RKovant gatherer rally attacking base enemyBase");
}

TEST_F(CombatTagsTest, DescribeTheOutcome) {
  WorldHarvestableConfig grove;
  grove.id = "grove";
  EXPECT_THAT(CombatUtils::GetCombatActionTags(CombatOutcome::Defeat, true, false, nullptr, true),
              ElementsAre("combat", "defeat", "loss", "npc", "pve", "solo", "reinforcement"));
  EXPECT_THAT(CombatUtils::GetCombatActionTags(CombatOutcome::Victory, false, true, &grove, false),
              ElementsAre("combat", "win", "victory", "pvp", "rally", "grove"));
  EXPECT_EQ(CombatUtils::GetCombatOutcomeTag(CombatOutcome::Tie), "tie");
  // 3 is not a named outcome, so the text is empty.
  EXPECT_EQ(CombatUtils::GetCombatOutcomeTag(CombatOutcome(3)), "");
  EXPECT_EQ(CombatUtils::FixFaction("RKovant"), "Kovant");
  EXPECT_EQ(CombatUtils::FixFaction("Rebels"), "Rebels");
  EXPECT_EQ(CombatUtils::GetNPCFaction("Tehlani"), "RTehlani");
  EXPECT_EQ(CombatUtils::GetNPCFaction("Neutral"), "Neutral");
}

TEST_F(CombatTagsTest, DescribeTheDifficulty) {
  // An entry's ratio must be passed, not just met: 2 is still "Even" and 3 is "Easy", while 0.5 is
  // "Even" and 0.4 is "Hard". The last two rows cover an enemy without power.
  for (const auto& [mine, enemyPower, difficulty] : {std::tuple(30, 10, "Easy"),
                                                     {20, 10, "Even"},
                                                     {15, 10, "Even"},
                                                     {10, 10, "Even"},
                                                     {5, 10, "Even"},
                                                     {4, 10, "Hard"},
                                                     {1, 0, "Easy"},
                                                     {0, 0, "Even"}}) {
    std::vector<std::string> tags;
    CombatUtils::AppendDifficultyTags(tags, mine, enemyPower);
    EXPECT_THAT(tags, ElementsAre(std::string("Difficulty") + difficulty)) << mine << ":" << enemyPower;
  }
}

TEST_F(CombatTagsTest, CommanderHealthFollowsBuildingHealth) {
  CommanderHealing::HealthBackData refund;
  refund.HealthRefund = 0.5f;
  // The last number is the id, so the third building, with 99, is ignored. The refund lifts the
  // first from 10 to 50: (50 + 100) / 200 = 0.75. Without it, (10 + 100) / 200 = 0.55.
  const std::vector<HealthBackBuildingData> buildings{{100, 10, 100, 100}, {100, 100, 100, 101}, {900, 0, 900, 99}};
  EXPECT_EQ(CombatUtils::CalculateCommanderHealth(buildings, &refund), 0.75f);
  EXPECT_EQ(CombatUtils::CalculateCommanderHealth(buildings, nullptr), 0.55f);
  // A building without full health is skipped, which leaves nothing to divide by, just like the
  // empty list below.
  EXPECT_EQ(CombatUtils::CalculateCommanderHealth({{0, 0, 0, 100}}, &refund), 0);
  EXPECT_EQ(CombatUtils::CalculateCommanderHealth({}, nullptr), 0);

  EXPECT_EQ(CombatUtils::GetBuildingMaxHealth({1 << 24 | 7, 3 << 24 | 5000}, 3), 5000);
  EXPECT_EQ(CombatUtils::GetBuildingMaxHealth({1 << 24 | 7}, 3), -1);
}

}  // namespace
}  // namespace WorldShared
