/*
 * Checks how troops, their levels and buildings add up to an army's power, which tags describe
 * what an army is doing, and which stored power those tags select. The tests call the static
 * functions of ArmyPowerUtils on plain lists or on a ContinentForTest, where they place, move and
 * group entities first. The fixture's balance values are chosen so that the expected numbers can
 * be worked out by hand. Tags are compared as whole strings, so their order is part of the
 * expected result.
 */
#include "client/rules/world/ArmyPowerUtils.h"

#include <gmock/gmock.h>

#include "client/rules/data/EntityRows.h"
#include "client/rules/data/Rules.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/world/ContinentForTest.h"

using testing::ElementsAre;
using testing::ThrowsMessage;

namespace WorldShared {
namespace {

using Troops = std::vector<std::string>;
using Levels = std::vector<std::int32_t>;

// Holds the balance data behind the expected numbers, so a change to a value here changes them
// too. The harvestables have a type for Tehlani alone, so the tag Wood shows that the Tehlani
// entry was read.
struct ArmyPowerTest : testing::Test {
  // A troop has the power 4, 16, 64 at the levels 1, 2, 3.
  const DataForTest data{{"global_values.json", R"({
        "ArmyPower_LvMult": 2, "ArmyPower_PowerNumberMultiplier": 1, "ArmyPower_TroopTotalMult": 1,
        "ArmyPower_PowerMultStrongest": [1, 0.5, 0.25, 0, 0, 0, 0, 0], "ArmyPower_PowerMultCommanderTower": 2,
        "ArmyPower_PowerMultSentryTower": 1, "ArmyPower_PowerMultGate": 0.03125, "GateTurretLevelMultiplier": 2,
        "ArmyPower_Modifiers": [{"Mod": 9}, {"EntitiesContaining": ["tank"], "Mod": 1.5},
                                {"EntitiesContaining": ["heavy_tank", "giant"], "Mod": 4}]})"},
                         {"WorldHarvestables.json", R"({
        "grove": {"id": "grove", "activity": "SoloOnly", "factionData": {
          "Tehlani": {"type": "Wood", "reward": {}}, "Kovant": {"reward": {}}}},
        "forest": {"id": "forest", "activity": "RallyOnly", "factionData": {
          "Tehlani": {"type": "Wood", "reward": {}}, "Kovant": {"reward": {}}}}})"},
                         {"Commanders.json", R"({"oak": {"id": "oak", "classId": "gatherer", "faction": "Tehlani"},
                              "boss": {"id": "boss", "classId": "fighter", "faction": "RKovant"}})"}};
};

TEST_F(ArmyPowerTest, SumsWeightedTroopsAndBuildings) {
  // A heavy_tank_3 contains both "tank" and "heavy_tank" but gets 1.5, not 4: the first modifier
  // in the list that matches wins. The modifier without EntitiesContaining applies to no troop, or
  // a lone archer would not count 4.
  const struct {
    Troops troops = {};
    Levels levels = {};
    // These are levels, and 0 adds nothing. Tower 1 gives 4 * 2 = 8 and sentry 2 gives 16 * 1. A
    // gate's level is doubled first: gate 1 gives 16 * 0.03125 = 0.5, gate 2 gives 256 * 0.03125 =
    // 8.
    int tower = 0, sentry = 0, gate = 0, power;
  } cases[] = {
      {.troops = {"archer"}, .levels = {1}, .power = 4},
      {.troops = {"archer", "archer", "archer"},
       .levels = {3, 1, 3},
       .power = 97},  // same levels share weights: 64 * 0.75 twice, 4 * 0.25
      {.troops = {"archer"}, .levels = {1}, .tower = 1, .sentry = 2, .power = 4 + 8 + 16},
      {.troops = {"archer"}, .levels = {1}, .gate = 1, .power = 4},               // 4.5: halves round to even
      {.troops = {"archer", "archer"}, .levels = {1, 1}, .gate = 1, .power = 6},  // 6.5
      {.troops = {"archer"}, .levels = {1}, .tower = 1, .sentry = 1, .gate = 2, .power = 4 + 8 + 4 + 8},
      {.troops = {"tank", "heavy_tank_3"}, .levels = {2, 1}, .power = 27},  // 16 * 1.5, 4 * 1.5 * 0.5
      {.power = 0},
  };
  for (const auto& it : cases) {
    EXPECT_EQ(ArmyPowerUtils::CalculateArmyPower(nullptr, it.troops, it.levels, it.tower, it.sentry, it.gate), it.power)
        << testing::PrintToString(it.troops) << testing::PrintToString(it.levels);
  }
  // The ninth troop has no weight in the list of eight, which is an error even though the last
  // five weights are 0 anyway.
  EXPECT_THAT([] { ArmyPowerUtils::CalculateArmyPower(nullptr, Troops(9, "archer"), Levels(9, 1), 0, 0, 0); },
              ThrowsMessage<std::runtime_error>("ArmyPower_PowerMultLookupStrongest too few entries (8), numUnits=9"));
}

TEST_F(ArmyPowerTest, TroopPowerIsMultipliedByCost) {
  Rules rules;
  rules.EntityConfigs.Add("guard").DeployCost = 3;
  rules.EntityConfigs.Add("archer").DeployCost = 1;
  // The guard has 16 * 3 = 48 and the archer 4. The weights 1 and 0.5 make that 48 + 2 = 50, and
  // the result is half of it, as if divided by the mean cost (3 + 1) / 2.
  EXPECT_EQ(ArmyPowerUtils::CalculateArmyPower(&rules, {"guard", "archer"}, {2, 1}, 0, 0, 0), 24 + 1);
  // Without rules no costs apply: 16 and 4 * 0.5.
  EXPECT_EQ(ArmyPowerUtils::CalculateArmyPower(nullptr, {"guard", "archer"}, {2, 1}, 0, 0, 0), 16 + 2);
  // A troop without a config row is no error and keeps its plain power.
  EXPECT_EQ(ArmyPowerUtils::CalculateArmyPower(&rules, {"nobody"}, {1}, 0, 0, 0), 4);
  // Of equal troops, the last one ranks first.
  rules.EntityConfigs.Add("giant").DeployCost = 3;
  // The modifier 4 lifts a giant of level 1 to 16, equal to an archer of level 2, and the cost
  // does not break the tie. Here the archer gets the weight 1: (16 + 48 * 0.5) / 2 = 20.
  EXPECT_EQ(ArmyPowerUtils::CalculateArmyPower(&rules, {"giant", "archer"}, {1, 2}, 0, 0, 0), 8 + 12);
  EXPECT_EQ(ArmyPowerUtils::CalculateArmyPower(&rules, {"archer", "giant"}, {2, 1}, 0, 0, 0), 24 + 4);

  WorldNPCConfig npc;
  // The loadouts repeat, so two archers of level 3 share the weights 1 and 0.5: 64 * 0.75 each.
  // Those of level 2 share 0.25, which gives 4, and level 1 gets nothing. The commander's level 1
  // also serves as the level of the tower (8) and the sentry (4).
  npc.loadouts = {{"archer", 1}, {"archer", 2}, {"archer", 3}};
  npc.commanderLv = 1;
  EXPECT_EQ(ArmyPowerUtils::CalculateArmyPower(nullptr, npc), 2 * 48 + 4 + 8 + 4);
}

TEST_F(ArmyPowerTest, LoadoutsRepeatUntilTheArmyIsFull) {
  Troops troops;
  Levels levels;
  ArmyPowerUtils::GetTroops("archer|3,guard|12", 5, troops, levels);
  EXPECT_THAT(troops, ElementsAre("archer", "guard", "archer", "guard", "archer"));
  EXPECT_THAT(levels, ElementsAre(3, 12, 3, 12, 3));
  // Each entry needs a name and a numeric level. Two troops are asked for, so the incomplete
  // second entry of the last string is reached.
  for (const char* broken : {"", "archer", "archer|x", "archer|3,guard"}) {
    EXPECT_THROW(ArmyPowerUtils::GetTroops(broken, 2, troops, levels), std::runtime_error) << broken;
  }
}

TEST_F(ArmyPowerTest, UsesMostSpecificPowerThatMatches) {
  ContinentForTest world;
  EntityData& army = world.AddArmy({0, 0});
  EXPECT_EQ(ArmyPowerUtils::GetArmyPower(world, army, "attacking"), 0);
  Table<std::int32_t> powers;
  for (const auto& [tags, power] :
       {std::pair("attacking,npc", 90), {"attacking", 80}, {"default", 50}, {"rally,npc,attacking", 300}, {"cp", 0}}) {
    powers.Add(tags, power);
  }
  ArmyPowerUtils::WriteArmyPower(army, 7);
  // The table replaces the single power: no lookup below returns 7.
  ArmyPowerUtils::WriteArmyPower(army, powers);
  // An entry matches if all its tags are among those asked for, and the one with the most tags
  // wins. "npc" alone does not satisfy "attacking,npc", so it falls back to "default", and so does
  // "cp", whose stored power is 0.
  for (const auto& [tags, power] : {std::pair("combatBuff,attacking,npc", 90),
                                    {"attacking,player", 80},
                                    {"defending", 50},
                                    {"", 50},
                                    {"cp", 50},
                                    {"npc", 50}}) {
    EXPECT_EQ(ArmyPowerUtils::GetArmyPower(world, army, tags), power) << tags;
  }
  EXPECT_EQ(ArmyPowerUtils::GetHighestArmyPower(world, army), 300);
  ArmyPowerUtils::WriteArmyPower(army, 7);
  EXPECT_EQ(ArmyPowerUtils::GetArmyPower(world, army, "attacking"), 7);
  // Writing again reuses the one attribute instead of adding more.
  EXPECT_EQ(army.attributes.size(), 1u);
}

TEST_F(ArmyPowerTest, StandingArmiesGetTagsOfTheirHex) {
  ContinentForTest world;
  EntityData& army = world.AddArmy({0, 0}, world.me, "oak");
  const auto tagsAt = [&](HexPos pos, std::optional<EntityFaction> opponent = {}) {
    world.MoveTo(army, pos);
    return ArmyPowerUtils::GetTagsFromEntity(world, army, opponent);
  };
  world.AddBase({1, 0}, world.enemy);
  world.AddBase({2, 0}, world.computer);
  EntityData& ownBase = world.AddBase({3, 0}, world.me);
  world.Add(ObjectType::Attackable, {4, 0}, "camp").commanderId = "boss";
  world.Add(ObjectType::Harvestable, {6, 0}, "grove");
  EXPECT_EQ(tagsAt({1, 0}), "combatBuff,attacking,Kovant,player,base");
  EXPECT_EQ(tagsAt({2, 0}), "combatBuff,attacking,Neutral,npc");
  // The opponent's faction, if given, is added after the army's own tags.
  EXPECT_EQ(tagsAt({3, 0}, EntityFaction::Kovant), "combatBuff,defending,player,Kovant,base,myBase");
  // The faction comes from the camp's commander, "boss". Unlike on a march to the camp, there is
  // no combatBuff.
  EXPECT_EQ(tagsAt({4, 0}), "attacking,npc,RKovant");
  EXPECT_EQ(tagsAt({6, 0}), "wmh,Wood,grove,oak,gatherer,solo,combatBuff,defending,player");
  // Comes last, because membership in the group adds "rally" to the tags of the same hex.
  world.AddGroup(ownBase, {&army});
  EXPECT_EQ(tagsAt({3, 0}), "rally,combatBuff,defending,player,base,myBase");
}

TEST_F(ArmyPowerTest, MarchingArmiesGetTagsOfTheirDestination) {
  using enum EntityEnteredHexOutcome;
  ContinentForTest world;
  EntityData& army = world.AddArmy({0, 0}, world.me, "oak");
  EntityData& site = world.Add(EntityType::SacredSite, {9, 9}, world.enemy);
  // The camp is away from the army's destination {9, 9}, so its tags can be found only through the
  // target's id.
  ObjectData& camp = world.Add(ObjectType::Attackable, {5, 5}, "camp");
  camp.commanderId = "boss";
  const std::string harvest = "combatBuff,defending,player,wmh,Wood,grove,oak,gatherer,solo";
  const struct {
    EntityEnteredHexOutcome intent;
    MoveTargetType type;
    std::string target, tags;
  } cases[] = {
      {MoveToOpenHex, MoveTargetType::Encamp, "encamp", "default"},
      {StartHarvest, MoveTargetType::Harvestable, "grove", harvest},
      {StartGroupHarvest, MoveTargetType::Harvestable, "grove", "rally," + harvest},
      {StartPVECombat, MoveTargetType::NPC, camp.oid, "combatBuff,attacking,npc,RKovant"},
      {StartGroupCombat, MoveTargetType::Entity, site.eid, "rally,combatBuff,attacking,Kovant,player,ss"},
      {StartPVPCombat, MoveTargetType::Harvestable, "grove",
       "combatBuff,attacking,wmh,Wood,grove,oak,gatherer,solo,Kovant,player,ss"},
      {ReinforceControlPoint, MoveTargetType::Entity, site.eid, "combatBuff,defending,player,ss"},
      {ReinforceBase, MoveTargetType::Entity, "gone", "combatBuff,defending,player"},
      {JoinGroup, MoveTargetType::Entity, "gone", "default"},
  };
  // One march serves all cases, which differ just in intent and target. In the StartPVPCombat case
  // the target is the harvestable, so the faction and "ss" must come from the site at the
  // destination.
  world.March(army, {9, 9}, 60);
  for (const auto& it : cases) {
    army.moveIntent = it.intent;
    army.moveTargetType = it.type;
    army.moveTargetId = it.target;
    EXPECT_EQ(ArmyPowerUtils::GetTagsFromEntity(world, army), it.tags) << engine::EnumName(it.intent);
  }
}

TEST_F(ArmyPowerTest, ArmiesThatJoinARallyGetItsTags) {
  using enum EntityEnteredHexOutcome;
  ContinentForTest world;
  world.AddBase({5, 5}, world.ally);
  EntityData& rally = world.AddArmy({5, 5}, world.ally);
  // The ally's army leads a group of which it is the first member. The group's target {9, 9} is
  // not where the joining army goes.
  world.AddGroup(rally, {&rally}).targetPos = {9, 9};
  world.AddBase({9, 9}, world.enemy);
  EntityData& army = world.AddArmy({0, 0}, world.me, "oak");
  world.March(army, {5, 5}, 60);
  army.moveIntent = JoinGroup;

  rally.moveIntent = StartGroupHarvest;
  rally.moveTargetType = MoveTargetType::Harvestable;
  rally.moveTargetId = "forest";
  // The activity and harvestable come from the rally's order, but oak and gatherer from the
  // commander of the army that joins.
  EXPECT_EQ(ArmyPowerUtils::GetTagsFromEntity(world, army),
            "rally,combatBuff,defending,player,wmh,Wood,forest,oak,gatherer,rally");
  rally.moveIntent = StartGroupCombat;
  // With no entity of that id, the enemy's base is still found at the group's targetPos.
  rally.moveTargetId = "gone";
  EXPECT_EQ(ArmyPowerUtils::GetTagsFromEntity(world, army), "rally,combatBuff,attacking,Kovant,player,base");
}

}  // namespace
}  // namespace WorldShared
