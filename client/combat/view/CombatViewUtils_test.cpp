/*
 * Checks the stats, reach and names that CombatViewUtils derives, using a small set of rules
 * written as JSON. The fixture loads these rules for each test, and the tests look up entities by
 * name and compare the results with values worked out from the rows. Several rows leave out a
 * value on purpose, so that it must come from a child, a spawned entity or an attack. Other rows
 * link back to themselves or name an entity that does not exist. A last test loads two sets of
 * rules in turn to check that lookups follow the current one.
 */
#include "client/combat/view/CombatViewUtils.h"

#include <gmock/gmock.h>

#include "client/combat/scene/EntityConfigManager.h"
#include "client/combat/scene/EntityLinks.h"
#include "client/combat/view/CommanderDefenseViewData.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/DataForTest.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/LocalizerForTest.h"

namespace {

using Utils = CombatViewUtils;
using WYL::Combat::Entity::EntityHelpers;
using enum CombatViewUtils::DamageType;

struct CombatViewUtilsTest : testing::Test {
  // The reference leads into the loaded rules, so it must not be used after the fixture is gone.
  static const EntityConfig& ConfigOf(const char* name) {
    return EntityConfigManager::Instance().GetEntityConfigByName(name);
  }

  const LocalizerForTest localizer;
  // The snake and its tail form a loop on purpose, and "lost" names a child without a row. The
  // empty entry at the start of the tank's children must do no harm. A change to a number here
  // also changes the results expected below.
  const DataForTest rules{{"EntityConfigs.json", R"({
        "gun": {"id": "gun", "Damage": 10, "FireRate": 1.5, "ClipSize": 3, "AttackRange": 8, "MinAttackRange": 2,
                "AttackConfig": "shell", "TargetAttributes": "Ground.Air"},
        "wheel": {"id": "wheel", "MinAttackRange": 5},
        "tank": {"id": "tank", "MaxHealth": 101, "AttackRange": 4, "FireRate": 2, "Children": ",wheel,gun"},
        "egg": {"id": "egg", "SpawnOnDeath": "gun", "DeathDamage": "blast"},
        "mine": {"id": "mine", "DeathDamage": "blast", "LogicRadius": 1},
        "cloud": {"id": "cloud", "AttackConfig": "rain"},
        "nest": {"id": "nest", "SpawnConfig": "brood", "FireRate": 100},
        "snake": {"id": "snake", "Children": "tail", "SpawnConfig": "snakes"},
        "tail": {"id": "tail", "SpawnOnDeath": "snake", "Children": "snake,tail"},
        "storm": {"id": "storm", "Attributes": "SpecialPower", "AttackRange": 6},
        "pot": {"id": "pot", "Attributes": "SpecialPower", "Lifespan": 1, "SpawnConfig": "smoke"},
        "smoke": {"id": "smoke", "Attributes": "SpecialPower", "Lifespan": 6},
        "wave": {"id": "wave", "AttackConfig": "wave"},
        "lost": {"id": "lost", "Children": "nobody"}})"},
                          {"AttackConfigs.json", R"({
        "shell": {"id": "shell"}, "blast": {"id": "blast", "RadiusAoE": 2},
        "rain": {"id": "rain", "CreateEntityConfig": "gun", "PersistentEffectConfig": "chill"},
        "wave": {"id": "wave", "Type": "Rect", "RadiusAoE": 10, "ConeDegrees": 4}})"},
                          {"SpawnConfigs.json", R"({
        "brood": {"id": "brood", "EntitySequence": "gun,egg", "SpawnCounts": "2,1", "RelativeLevels": "0,0"},
        "smoke": {"id": "smoke", "EntitySequence": "smoke"},
        "snakes": {"id": "snakes", "EntitySequence": "snake"}})"},
                          {"PersistentEffectConfigs.json", R"({
        "chill": {"id": "chill", "Flags": "Stun", "Duration": 3, "Interval": 0.5, "Damage": 2}})"},
                          {"CombatStateConfig.json",
                           R"({"default": {"id": "default", "UnitHealthPerLevel": 0.25, "UnitDamagePerLevel": 0.1}})"}};
};

TEST_F(CombatViewUtilsTest, NumbersGrowWithTheLevel) {
  EXPECT_EQ(Utils::GetHealthForLevel(100, 2), 157) << "health of 156.25 must be rounded up";
  // A level below 0 must count as level 0.
  EXPECT_EQ(Utils::GetHealthForLevel(100, -3), 100);
  // Quarters are exact in binary, so comparing floats for equality works here.
  EXPECT_EQ(Utils::GetDamageForLevel(9.43f, 1), 10.25f) << "damage of 10.373 must be rounded down to a quarter";
  EXPECT_EQ(Utils::GetDPS(ConfigOf("gun"), 0), 10 / 4.5f);
  // The egg does get damage of 10 from its gun, but GetDPS reads only the egg's own fire rate.
  EXPECT_EQ(Utils::GetDPS(ConfigOf("egg"), 0), 0) << "an entity without a fire rate must have no DPS";
  EXPECT_EQ(Utils::FormatDamage(30.75f, 0), "30.75");
}

TEST_F(CombatViewUtilsTest, MissingValuesComeFromLinkedEntities) {
  // The tank has no clip, so the 3 must come from its gun.
  EXPECT_EQ(Utils::GetClipSize(ConfigOf("tank")), 3);
  EXPECT_EQ(Utils::GetFireRate(ConfigOf("nest")), 1.5f) << "a pause of 100 seconds must not count as a fire rate";
  EXPECT_EQ(Utils::GetTargetAttributes(ConfigOf("egg"))->size(), 2);
  EXPECT_EQ(Utils::GetDamage(ConfigOf("cloud")), 10) << "the damage must be that of the gun that the attack creates";
  // The storm has no attack, so its AttackRange serves as the radius.
  EXPECT_EQ(Utils::GetRadiusAoE(ConfigOf("storm")), 6);
  EXPECT_EQ(Utils::GetLifetime(ConfigOf("pot")), 6) << "the lifetime must be that of the smoke, not that of the throw";

  const Utils::Range range = Utils::GetRange(ConfigOf("tank"));
  EXPECT_EQ(range.type, Utils::RangeType::Ranged) << "the gun of a tank must make it ranged";
  EXPECT_EQ(range.minRange, 2);
  // Unlike Utils::GetRange, this returns the tank's own range and ignores the gun's 8.
  EXPECT_EQ(EntityHelpers::GetRange(ConfigOf("tank")), 4);
  // The wheel has 5 and the gun 2. The tank's own value is missing and must not count as a minimum
  // of 0.
  EXPECT_EQ(EntityHelpers::GetMinRange(ConfigOf("tank")), 2)
      << "the shortest minimum range among its children must apply";

  EXPECT_EQ(Utils::GetDamageType(ConfigOf("egg")), Direct)
      << "the unit that an egg spawns must take precedence over the egg's death damage";
  // The mine spawns nothing, so its death damage counts, and "blast" has a radius of 2.
  EXPECT_EQ(Utils::GetDamageType(ConfigOf("mine")), AoE);
  EXPECT_EQ(Utils::GetPEDuration(ConfigOf("cloud")).stun, 3);
  // The effect deals 2 every 0.5 seconds.
  EXPECT_EQ(Utils::GetDOTStats(ConfigOf("cloud")).dps, 4);
}

// The snake spawns itself, and its tail leads back to both of them. Without a check for cycles,
// these calls would recurse until the stack overflows.
TEST_F(CombatViewUtilsTest, CircularLinksAreHandled) {
  EXPECT_EQ(Utils::GetDamage(ConfigOf("snake")), 0);
  EXPECT_EQ(Utils::GetDamageType(ConfigOf("snake")), None);
  EXPECT_EQ(Utils::GetLifetime(ConfigOf("tail")), 0);
  EXPECT_EQ(EntityHelpers::GetMinRange(ConfigOf("tail")), 0);
  EXPECT_FALSE(Utils::Intersects(ConfigOf("snake"), {0, 0, 0}, ConfigOf("mine"), {0, 0, 0}));
}

TEST_F(CombatViewUtilsTest, UnknownEntityIsNamedInTheError) {
  // An unknown number gives null, whereas an unknown name throws, as the next check shows.
  EXPECT_EQ(EntityConfigManager::Instance().GetEntityConfigByID(1), nullptr);
  try {
    Utils::GetClipSize(ConfigOf("lost"));
    // Reached only if nothing was thrown; otherwise a missing exception would go unnoticed.
    FAIL();
  } catch (const std::exception& error) {
    EXPECT_STREQ(error.what(), "GetEntityConfigByID: no EntityConfig with name=nobody");
  }
}

TEST_F(CombatViewUtilsTest, AttacksReachTheEdgeOfTheirTarget) {
  const EntityConfig& target = ConfigOf("mine");  // radius 1
  // The distance of 7 less the target's radius of 1 is exactly the storm's range of 6.
  EXPECT_TRUE(Utils::Intersects(ConfigOf("storm"), {0, 0, 0}, target, {7, 0, 0}));
  EXPECT_FALSE(Utils::Intersects(ConfigOf("storm"), {0, 0, 0}, target, {7.1f, 0, 0}));
  // Both limits are met exactly: 10 / 2 + 1 = 6 in x and 4 / 2 + 1 = 3 in z.
  EXPECT_TRUE(Utils::Intersects(ConfigOf("wave"), {0, 0, 0}, target, {6, 9, 3})) << "a wave must ignore height";
  EXPECT_FALSE(Utils::Intersects(ConfigOf("wave"), {0, 0, 0}, target, {6, 9, 3.1f}));
  // The offset of 4 moves the centre to x = -4, which leaves 5 to the target, within the reach of
  // 6.
  EXPECT_TRUE(Utils::Intersects(ConfigOf("wave"), {0, 0, 0}, target, {-9, 0, 0}, 0, 4));
  // A length of 2 replaces the 10 of the attack, so the reach in x is only 1 + 1 = 2.
  EXPECT_FALSE(Utils::Intersects(ConfigOf("wave"), {0, 0, 0}, target, {-5, 0, 0}, 2, 0));
}

TEST_F(CombatViewUtilsTest, DefenseNamesItsSpawnedUnit) {
  const CommanderDefenseViewData nest(ConfigOf("nest"), 0);
  EXPECT_EQ(nest.primarySpawnUnitConfig, "gun");
  // The nest spawns two guns and one egg, but only the first entry is shown.
  EXPECT_EQ(nest.primarySpawnCount, 2);
  // Health of 101 * 1.25 = 126.25 is rounded up.
  EXPECT_EQ(CommanderDefenseViewData(ConfigOf("tank"), 1).health, 127);
  // The values are random, so only a rule that holds for each sample can be checked. With
  // parentheses instead of braces, this line would declare a function.
  const CommanderDefenseViewData sample{CommanderDefenseViewData::Sample()};
  EXPECT_EQ(sample.primarySpawnUnit.empty(), sample.primaryDamageType != None)
      << "a defense must either spawn units or deal damage";
}

TEST_F(CombatViewUtilsTest, FindsFactionAndPlayerNames) {
  Hux::Localizer::SetCurrentLanguage(Hux::Language::Turkish);
  EXPECT_EQ(Utils::GeneraliseFaction("Tehlani"), "TEHLANI") << "the capital of a Turkish i must not be used";
  // The language is shared by the whole program, so Turkish must not stay set for later tests.
  Hux::Localizer::SetCurrentLanguage(Hux::Language::Unknown);
  // The text contains both names, and Kovant must win whatever the case of its letters.
  EXPECT_EQ(Utils::GeneraliseFaction("kovant_and_Tehlani"), "KOVANT");
  EXPECT_THROW(Utils::GeneraliseFaction("All"), std::invalid_argument);
  CombatInstanceData::Player player;
  player.Name = "Ash";
  EXPECT_EQ(Utils::GetPlayerName(player), "Ash");
}

// ---- EntityConfigManager

TEST(EntityConfigManager, FollowsTheCurrentRules) {
  // Each pass replaces the rules under the same name, so a manager that kept the first gun would
  // fail in the second pass.
  for (const float damage : {1.f, 2.f}) {
    // Doubled braces stand for single ones in a format string.
    const std::string row = fmt::format(R"({{"gun": {{"id": "gun", "Damage": {}}}}})", damage);
    const DataForTest rules{{"EntityConfigs.json", row}};
    EXPECT_EQ(EntityConfigManager::Instance().GetEntityConfigByName("gun").Damage, damage);
  }
}

}  // namespace
