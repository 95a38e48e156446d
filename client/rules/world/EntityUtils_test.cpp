/*
 * Tests levels, army availability, commander health, base damage, attacks and rally durations on a
 * small continent, and at the end the land held by alliance homes. Each test builds its own world,
 * adds entities and attributes, then calls the static methods. Attributes are given by their short
 * stored names, such as "clvl" for the commons level, so renaming one breaks these tests. Time
 * stands still unless a test advances `world.now`.
 */
#include "client/rules/world/EntityUtils.h"

#include <gmock/gmock.h>

#include "client/rules/world/AllianceHomeUtils.h"
#include "client/rules/world/RulesForTest.h"

using testing::ElementsAre;
using testing::ThrowsMessage;

namespace WorldShared {
namespace {

struct EntitiesTest : testing::Test {
  // Reads the stored number directly, without the modifiers that GetModifiedValue may apply. -1
  // means that there is no such attribute.
  double ValueOf(const EntityData& entity, std::string_view type) {
    const auto found = std::ranges::find(entity.attributes, type, &EntityAttribute::type);
    return found == entity.attributes.end() ? -1 : found->data;
  }

  const RulesForTest rules;
  ContinentForTest world;
  // Members are initialized in the order of declaration, so this must stay below `world`, which
  // creates the base.
  EntityData& base = world.AddBase({4, 4});
};

TEST_F(EntitiesTest, LevelsComeFromTheHomeBase) {
  // The base has no level attribute yet, so the minimum of 1 applies.
  EXPECT_EQ(EntityUtils::GetPlayerLevel(world, world.me.uid), 1);
  EXPECT_EQ(EntityUtils::GetCommonsLevel(world, Give(base, "clvl", 7.9)), 7);
  EXPECT_EQ(EntityUtils::GetBaseGateLevel(world, Give(base, "bglv", 3)), 3);
  EntityData& army = world.AddArmy({4, 4});
  EXPECT_THAT([&] { EntityUtils::GetCommonsLevel(world, army); },
              ThrowsMessage<std::runtime_error>("GetCommonsLevel eid=army2 is not a Base"));
  EXPECT_THAT([&] { EntityUtils::GetPlayerLevel(world, 5); },
              ThrowsMessage<std::runtime_error>("Failed to find home base for uid=5"));
}

TEST_F(EntitiesTest, ArmiesAreInUseWhenAwayOrGathering) {
  world.AddArmy({4, 4});
  world.AddArmy({4, 4});
  const EntityList listed = world.continent().GetEntityByType(world.me.uid, EntityType::Army);
  EntityData& first = *listed[0];
  EntityData& second = *listed[1];
  // Fetches the armies again on each call, so later changes to groups and marches are seen.
  const auto inUse = [&] {
    const EntityList armies = world.continent().GetEntityByType(world.me.uid, EntityType::Army);
    return EntityUtils::GetNumArmiesInUse(world, armies);
  };
  const auto available = [&](int maxMarches) {
    return EntityUtils::GetAvailableArmyEntity(world, world.me.uid, maxMarches).get();
  };
  EXPECT_EQ(inUse(), 0);
  EXPECT_EQ(available(1), &first);
  EXPECT_EQ(available(0), nullptr);
  world.AddGroup(first, {&first}, GroupState::Ready);
  // A ready rally at home is no longer gathering, so its army isn't in use. It can't march on its
  // own either, so the second army is offered.
  EXPECT_EQ(inUse(), 0);
  EXPECT_EQ(available(1), &second);
  first.groupData->state = GroupState::Waiting;
  EXPECT_EQ(inUse(), 1);
  // The second army is still free, but the one gathering already fills the limit of 1.
  EXPECT_EQ(available(1), nullptr);
  world.March(second, {9, 9}, 60);
  EXPECT_EQ(inUse(), 2);
  // Two armies in use are below the limit of 3, but none is left at home that could march.
  EXPECT_EQ(available(3), nullptr);
  EXPECT_EQ(EntityUtils::GetNumArmyEntities(world, world.me.uid), 2);
}

TEST_F(EntitiesTest, CommanderHealthIsStoredUntilItIsFull) {
  EntityData& army = world.AddArmy({4, 4});
  EXPECT_EQ(EntityUtils::GetHealth(world, army), 1);
  EntityUtils::UpdateCommanderRecovery(army, world.now + 5);
  EntityUtils::UpdateCommander(army, "scout", 3, 0.5f, {});
  EXPECT_EQ(EntityUtils::GetHealth(world, army), 0.5f);
  // Setting a health below 1 keeps the recovery time that was stored before.
  EXPECT_EQ(ValueOf(army, "crts"), static_cast<double>(world.now + 5));
  EXPECT_EQ(army.configId, "scout");
  EXPECT_EQ(army.level, 3);
  EntityUtils::UpdateCommander(army, "scout", 3, 1, {});
  // Full health removes both the health and the recovery time.
  EXPECT_TRUE(army.attributes.empty());
}

TEST_F(EntitiesTest, BasesTakeDamageAndAreRepaired) {
  Give(Give(base, "bmh", 100), "bdmg", 95);
  // 95 plus 10 would be 105; the cap at 100 leaves no health and starts the critical cooldown.
  EXPECT_EQ(EntityUtils::AddBaseDamage(world, base, 10), 0);
  EXPECT_EQ(ValueOf(base, "bdmg"), 100);
  std::int64_t left = 0;
  EXPECT_TRUE(EntityAttributeUtils::GetRemainingTime(world, base, "bcritcl", left));
  EXPECT_EQ(left, 600'000);
  world.now += 10'000;
  EntityUtils::AddBaseDamage(world, base, 10);  // neither cooldown restarts
  EXPECT_TRUE(EntityAttributeUtils::GetRemainingTime(world, base, "bcritcl", left));
  EXPECT_EQ(left, 590'000);
  EXPECT_TRUE(EntityAttributeUtils::GetRemainingTime(world, base, "bdmgcl", left));
  // The damage cooldown lasts 60 seconds in the test rules and began with the first hit, 10
  // seconds ago.
  EXPECT_EQ(left, 50'000);

  // Health 1 differs from the maximum of 100, so only one point is repaired.
  EntityUtils::RepairBase(world, base, 1, 100);
  EXPECT_EQ(ValueOf(base, "bdmg"), 99);
  EXPECT_FALSE(EntityAttributeUtils::ContainsType(base, "bcritcl"));
  EntityUtils::RepairBase(world, base, 120, 120);
  // A full repair clears the damage and both cooldowns; just the new maximum is left.
  EXPECT_EQ(base.attributes.size(), 1u);
  EXPECT_EQ(ValueOf(base, "bmh"), 120);

  for (const char* tower : {"north", "south"}) {
    EntityAttributeUtils::AddAttribute(base, {"bth", tower[0] == 'n' ? 0.0 : 3.0, 0, StackType::Add, {}, tower});
  }
  EXPECT_EQ(EntityUtils::NumDeadBaseTurrets(world, base), 1);
}

TEST_F(EntitiesTest, BaseIsUnderAttackWhenEnemiesMarchToFight) {
  EntityData& enemyArmy = world.AddArmy({9, 9}, world.enemy);
  world.March(enemyArmy, {4, 4}, 60);
  // The enemy is on its way, but has no intent to fight yet.
  EXPECT_FALSE(EntityUtils::IsEntityUnderAttack(world, base));
  enemyArmy.moveIntent = EntityEnteredHexOutcome::StartPVPCombat;
  EXPECT_TRUE(EntityUtils::IsEntityUnderAttack(world, base));
  // The enemy army itself is moving, and moving entities are never under attack.
  EXPECT_FALSE(EntityUtils::IsEntityUnderAttack(world, enemyArmy));
  EntityData& gathering = world.AddArmy({4, 4});
  world.AddGroup(gathering, {&gathering});
  // It stands on the attacked hex, but is exempt while its rally gathers.
  EXPECT_FALSE(EntityUtils::IsEntityUnderAttack(world, gathering));
  // Members of the same alliance aren't enemies, so the same march no longer counts.
  enemyArmy.aid = world.me.aid;
  EXPECT_FALSE(EntityUtils::IsEntityUnderAttack(world, base));
}

TEST_F(EntitiesTest, RallyDurationsDependOnTheTarget) {
  EXPECT_THAT(EntityUtils::GetRallyDurationsForTarget(base), ElementsAre(300));
  EXPECT_THAT(EntityUtils::GetRallyDurationsForTarget(world.Add(EntityType::ControlPoint, {9, 9})), ElementsAre(60));
}

TEST(AllianceHomes, ControlTheLandAroundThem) {
  const RulesForTest rules;
  ContinentForTest world;
  world.Add(EntityType::AllianceHome, {3, 3}, {0, 0, EntityFaction::Neutral}).allianceLevel = 1;  // unclaimed
  world.Add(EntityType::AllianceHome, {8, 8}, world.enemy).allianceLevel = 1;
  // At level 1 the home at {8, 8} reaches two hexes away, but not three.
  EXPECT_EQ(AllianceHomeUtils::GetControllingAlliance(world, {10, 8}), world.enemy.aid);
  EXPECT_EQ(AllianceHomeUtils::GetControllingAlliance(world, {11, 8}), 0);
  // This hex holds a home, but one without an alliance, so nobody controls it.
  EXPECT_EQ(AllianceHomeUtils::GetControllingAlliance(world, {3, 3}), 0);
  // Valid ids lie above 0 and below 29,000,000,000, which needs more than 32 bits.
  EXPECT_TRUE(AllianceHomeUtils::IsValidPlayerAlliance(28'999'999'999));
  EXPECT_FALSE(AllianceHomeUtils::IsValidPlayerAlliance(29'000'000'000));
  EXPECT_FALSE(AllianceHomeUtils::IsValidPlayerAlliance(0));
}

}  // namespace
}  // namespace WorldShared
