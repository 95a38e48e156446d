/*
 * Checks who counts as an enemy, when an attack may start, when an entity is fighting, and what an
 * attack does to the attacker's shield. The fixture sets up a base with an army for the player and
 * a base for an enemy, and each test changes this world step by step. Many expectations therefore
 * depend on the lines before them, so steps cannot be reordered freely. Several tests walk through
 * a table of cases, often to try two related functions on the same input.
 */
#include "client/rules/world/CombatUtils.h"

#include <gmock/gmock.h>

#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/RulesForTest.h"

namespace WorldShared {
namespace {

using CanAttack = CombatUtils::CanAttack;
using Intent = EntityEnteredHexOutcome;

struct CombatUtilsTest : testing::Test {
  // Runs after the members below are initialized. Level 5 on both sides keeps the level checks
  // from blocking an attack unless a test lowers it.
  CombatUtilsTest() {
    Give(base, "clvl", 5);
    Give(enemyBase, "clvl", 5);
  }

  const RulesForTest rules;
  // Must stay above the three references, because their initializers call it and members are
  // initialized in the order of declaration.
  ContinentForTest world;
  EntityData& base = world.AddBase({2, 2});
  EntityData& enemyBase = world.AddBase({12, 8}, world.enemy);
  EntityData& army = world.AddArmy({2, 2}, world.me, "scout");
};

TEST_F(CombatUtilsTest, AllButAlliesAreEnemies) {
  const EntityData& ally = world.AddArmy({1, 1}, world.ally);
  const EntityData& loner = world.AddArmy({1, 1}, world.loner);
  // The copy keeps the loner's alliance value and differs in its player. Two players without an
  // alliance must count as enemies although these values are equal.
  EntityData other = loner;
  other.uid = 103;  // has no alliance either
  const struct {
    const EntityData &one, &two;
    bool enemies;
  } cases[] = {{army, base, false}, {army, ally, false},  {army, enemyBase, true}, {army, loner, true},
               {loner, army, true}, {loner, other, true}, {loner, loner, false}};
  for (const auto& [one, two, enemies] : cases) {
    EXPECT_EQ(CombatUtils::AreEnemies(one, two), enemies) << one.eid << " and " << two.eid;
    // The second form gets the pair swapped, so this also checks that the relation is the same in
    // both directions.
    EXPECT_EQ(CombatUtils::AreEnemies(two, one.uid, one.aid), enemies) << one.eid << " and " << two.eid;
  }
}

// At first everything forbids the attack; each case then removes one reason.
TEST_F(CombatUtilsTest, ReportFirstReasonNotToStart) {
  Give(base, "clvl", 3);
  Give(enemyBase, "clvl", 2);
  // The shield ends 1000 after the current time, so the case that moves the clock by 1000 removes
  // it.
  Give(enemyBase, "maintenance_shield", 0, world.now + 1000);
  enemyBase.isSafe = true;
  enemyBase.combatId = "c";
  ObjectData& tree = world.Add(ObjectType::Harvestable, enemyBase.pos.next, "tree");
  // The order of the rows is the order in which the reasons are reported. Safe appears twice since
  // it has two causes: first the tree on the hex, until its tier becomes 2, and after the shield
  // the base's own `isSafe`.
  const struct {
    CanAttack answer;
    std::function<void()> removeReason;
  } cases[] = {
      {CanAttack::AttackerTooLow, [&] { Give(base, "clvl", 4); }},
      {CanAttack::Safe, [&] { tree.tier = 2; }},
      {CanAttack::Shield, [&] { world.now += 1000; }},
      {CanAttack::Safe, [&] { enemyBase.isSafe = false; }},
      {CanAttack::DefenderTooLow, [&] { Give(enemyBase, "clvl", 3); }},
      {CanAttack::InCombat, [&] { enemyBase.combatId.clear(); }},
      {CanAttack::Success, [] {}},
  };
  for (const auto& [answer, removeReason] : cases) {
    EXPECT_EQ(CombatUtils::CanInitiateAttack(world, &base, enemyBase), answer);
    // Runs after the check, so the change takes effect in the next row.
    removeReason();
  }
  // A null attacker stands for a player without a base, who may not attack another player.
  EXPECT_EQ(CombatUtils::CanInitiateAttack(world, nullptr, enemyBase), CanAttack::AttackerTooLow);
  enemyBase.uid = world.computer.uid;
  // Level 1 would be too low for a player's base, but neither this nor the missing attacker
  // matters against the computer. A shield still does, as the last check shows.
  Give(enemyBase, "clvl", 1);
  EXPECT_EQ(CombatUtils::CanInitiateAttack(world, nullptr, enemyBase), CanAttack::Success);
  Give(enemyBase, "attack_shield");
  EXPECT_EQ(CombatUtils::CanInitiateAttack(world, nullptr, enemyBase), CanAttack::Shield);
}

TEST_F(CombatUtilsTest, SitesWithoutDefendersCannotBeAttacked) {
  EntityData& site = world.Add(EntityType::SacredSite, {8, 8}, world.enemy);
  EXPECT_EQ(CombatUtils::CanInitiateAttack(world, &base, site), CanAttack::NoGroup);
  // A group without participants is enough to get past NoGroup. The site's state is looked at
  // next.
  world.AddGroup(site, {});
  EXPECT_EQ(CombatUtils::CanInitiateAttack(world, &base, site), CanAttack::NotContestable);
  site.ssState = SacredSiteState::Contested;
  EXPECT_EQ(CombatUtils::CanInitiateAttack(world, &base, site), CanAttack::Success);
  EntityData& home = world.Add(EntityType::AllianceHome, {8, 11}, world.enemy);
  EXPECT_EQ(CombatUtils::CanInitiateAttack(world, &base, home), CanAttack::Home);

  ObjectData& robot = world.Add(ObjectType::Attackable, {5, 5}, "robot");
  EXPECT_EQ(CombatUtils::CanInitiateAttack(world, robot, world.me.aid), CanAttack::Success);
  // The robot has no fight of its own; an army fighting on its hex is what makes it busy.
  world.AddArmy({5, 5}, world.ally).combatId = "c";
  EXPECT_EQ(CombatUtils::CanInitiateAttack(world, robot, world.me.aid), CanAttack::InCombat);
  // The ally's fight is still going on, so this also shows that NotEnemy is reported ahead of
  // InCombat.
  robot.aid = world.enemy.aid;
  EXPECT_EQ(CombatUtils::CanInitiateAttack(world, robot, world.me.aid), CanAttack::NotEnemy);
}

TEST_F(CombatUtilsTest, ArmyIsInCombatWhileItsGroupFights) {
  EXPECT_FALSE(CombatUtils::IsInCombat(world, army));
  world.AddGroup(base, {&army}, GroupState::Fighting);
  EXPECT_TRUE(CombatUtils::IsInCombat(world, army));
  EXPECT_TRUE(CombatUtils::IsInCombat(world, base));
  // The army has its own `combatId` now, but it stands in a group that is merely ready, so it does
  // not count as fighting.
  army.combatId = "c";
  base.groupData->state = GroupState::Ready;
  EXPECT_FALSE(CombatUtils::IsInCombat(world, army));
  EntityData& opponent = world.AddArmy({2, 2}, world.enemy);
  opponent.combatId = "c";
  EXPECT_EQ(CombatUtils::FindOpponent(world, army).get(), &opponent);
  // Marching off takes the army out of the group's hex, so its own `combatId` decides again. The
  // opponent stays behind at {2, 2} and is no longer found.
  world.March(army, {5, 5}, 60);
  EXPECT_TRUE(CombatUtils::IsInCombat(world, army));
  EXPECT_EQ(CombatUtils::FindOpponent(world, army), nullptr);
}

TEST_F(CombatUtilsTest, MarchingAgainstAPlayerCountsAsCombat) {
  const auto fights = [&] { return CombatUtils::AnyArmyWillBeOrIsInAnyKindOfAttackPvPCombat(world, base); };
  EXPECT_FALSE(fights());
  world.March(army, {12, 8}, 60);
  EXPECT_TRUE(fights());
  // The commander matters too: the same march under "caravan" is not an attack.
  army.configId = "caravan";
  EXPECT_FALSE(fights());
  army.configId = "scout";
  enemyBase.uid = world.computer.uid;
  EXPECT_FALSE(fights());
  enemyBase.uid = world.enemy.uid;

  // A march to a rally is judged by the rally's target, not by the hex where it gathers. It counts
  // once the leader has a group aimed at the enemy's base, and stops counting when the leader is
  // gone.
  EntityData& leader = world.AddArmy({9, 9}, world.ally, "scout");
  world.March(army, {9, 9}, 60);  // to join a rally
  army.rallyLeaderEid = leader.eid;
  EXPECT_FALSE(fights());
  world.AddGroup(leader, {&leader}).targetPos = {12, 8};
  EXPECT_TRUE(fights());
  world.Remove(leader);
  EXPECT_FALSE(fights());

  // Standing on the enemy's hex is not enough; the army needs a `combatId`. With a robot on the
  // hex, the fight is taken to be against the robot and no longer counts.
  world.MoveTo(army, {12, 8});
  EXPECT_FALSE(fights());
  army.combatId = "c";
  EXPECT_TRUE(fights());
  world.Add(ObjectType::Attackable, {12, 8}, "robot");
  EXPECT_FALSE(fights());
}

TEST_F(CombatUtilsTest, AttacksOnPlayersAndSitesBreakTheShield) {
  world.AddBase({12, 4}, world.computer);
  world.Add(EntityType::ControlPoint, {12, 11}, {1, 0, EntityFaction::Neutral});
  EntityData& leader = world.AddArmy({9, 9}, world.ally);
  world.AddGroup(leader, {&leader}).targetPos = {12, 8};
  // The two flags differ where the intent matters. Reinforcing a control point breaks the shield
  // even at the empty {5, 5}, and joining the group at {9, 9} does so because that rally targets a
  // player. A rally is judged by its destination alone, so {12, 8} counts even with Intent::None.
  const struct {
    HexPos dest;
    Intent intent;
    bool byMarch, byRally;
  } cases[] = {
      {{12, 8}, Intent::StartPVPCombat, true, true},
      {{12, 4}, Intent::StartPVPCombat, false, false},
      {{12, 11}, Intent::StartGroupCombat, true, true},
      {{5, 5}, Intent::StartPVPCombat, false, false},
      {{5, 5}, Intent::ReinforceControlPoint, true, false},
      {{9, 9}, Intent::JoinGroup, true, false},
      {{12, 8}, Intent::None, false, true},
  };
  // The first pass runs without a shield, where every answer must be false as there is nothing to
  // break.
  for (const bool isShielded : {false, true}) {
    if (isShielded) Give(base, "attack_shield");
    for (const auto& [dest, intent, byMarch, byRally] : cases) {
      const auto& [uid, aid, faction] = world.me;
      EXPECT_EQ(CombatUtils::WillMoveOrderBreakShield(world, uid, aid, dest, intent), isShielded && byMarch)
          << dest.ToString();
      EXPECT_EQ(CombatUtils::WillRallyStartBreakShield(world, uid, aid, dest), isShielded && byRally)
          << dest.ToString();
    }
  }
  // The base is still shielded here. The hex and intent gave true above, but naming an entity that
  // does not lead the rally gives false.
  EXPECT_FALSE(
      CombatUtils::WillMoveOrderBreakShield(world, world.me.uid, world.me.aid, {9, 9}, Intent::JoinGroup, "another"));
}

TEST_F(CombatUtilsTest, UnequalArmyPowersDelayTheNextShield) {
  // Both directions count: being much stronger or much weaker delays the shield. A limit must be
  // passed, so 1.5 gives 0 while 1.7 gives 100.
  const std::pair<float, int> cases[] = {{1.7f, 100}, {2.5f, 200}, {1.5f, 0}, {0.6f, 80}, {0.4f, 50}, {1, 0}};
  for (const auto& [ratio, seconds] : cases) EXPECT_EQ(CombatUtils::GetShieldCooldown(ratio), seconds) << ratio;

  // The player's power is fixed at 170, and both kinds of attack are expected to give the same
  // delay.
  const auto cooldowns = [&](HexPos dest) {
    const auto& [uid, aid, faction] = world.me;
    return std::pair(
        CombatUtils::GetMoveOrderShieldCooldown(world, 170, uid, aid, faction, dest, Intent::StartPVPCombat),
        CombatUtils::GetRallyStartShieldCooldown(world, 170, uid, aid, faction, dest));
  };
  EXPECT_EQ(cooldowns({12, 8}), std::pair(0, 0));  // the enemy's base has no commander
  enemyBase.configId = "scout";
  EXPECT_EQ(cooldowns({12, 8}), std::pair(200, 200));
  // 170 against 100 is a ratio of 1.7, which gives 100 seconds as in the table above. Before a
  // power was written, the result was 200.
  ArmyPowerUtils::WriteArmyPower(enemyBase, 100);
  EXPECT_EQ(cooldowns({12, 8}), std::pair(100, 100));
  EXPECT_EQ(cooldowns({5, 5}), std::pair(0, 0));
  // With this value at 0 the base causes no delay, although its commander and power are unchanged.
  Give(enemyBase, "chlth", 0);
  EXPECT_EQ(cooldowns({12, 8}), std::pair(0, 0));
}

}  // namespace
}  // namespace WorldShared
