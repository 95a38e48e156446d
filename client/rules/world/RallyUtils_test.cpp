/*
 * Checks the rally rules on a small continent built in memory: finding rallies and their members,
 * judging whether a rally is valid, and deciding who may join, start or launch one. A shared
 * fixture supplies three bases and two armies, and each test changes them step by step, so most
 * expectations depend on the lines before them. Reordering steps within a test usually changes
 * what it proves. Levels, commander classes and harvestables come from RulesForTest, and the
 * expected numbers have to follow its values.
 */
#include "client/rules/world/RallyUtils.h"

#include <gmock/gmock.h>

#include "client/rules/world/ActiveRallyData.h"
#include "client/rules/world/RulesForTest.h"

using testing::ElementsAre;
using testing::Pointer;

namespace WorldShared {
namespace {

// Members are initialized in the order of their declaration: the rules come before the world, and
// the world before the references into it. A reference declared above the world would be bound
// through an object that does not exist yet.
struct RalliesTest : testing::Test {
  RalliesTest() {
    // Level 5 is above the MinLvToAtk of 4 in RulesForTest, so the player may attack unless a test
    // lowers the level.
    Give(base, "clvl", 5);
    Give(enemyBase, "clvl", 5);
  }

  const RulesForTest rules;
  // With this map {0, 0} is not playable, which StartOnlyAgainstValidTargets relies on; the other
  // hexes that it expects to succeed are.
  ContinentForTest world{"#\n"};
  EntityData& base = world.AddBase({2, 2});
  EntityData& allyBase = world.AddBase({2, 8}, world.ally);
  EntityData& enemyBase = world.AddBase({12, 8}, world.enemy);
  EntityData& army = world.AddArmy({2, 2}, world.me, "scout");
  EntityData& allyArmy = world.AddArmy({2, 8}, world.ally, "scout");
};

TEST_F(RalliesTest, AreFoundForTheirArmies) {
  const auto rallyOf = [&](EntityData& entity) { return RallyUtils::GetRallyEntity(world, entity); };
  EXPECT_EQ(rallyOf(army), nullptr);
  // The army now stands at the ally's base, where the group that lists it is led by the ally's own
  // army.
  world.MoveTo(army, {2, 8});
  world.AddGroup(allyArmy, {&allyArmy, &army});
  EXPECT_EQ(rallyOf(army), &allyArmy);
  EXPECT_EQ(rallyOf(allyArmy), &allyArmy);
  world.AddGroup(allyBase, {&army});  // defenders act alone
  EXPECT_EQ(rallyOf(army), nullptr);
  // Removes the base's defending group again, so that the army's membership in the rally decides
  // once more.
  allyBase.groupData.reset();
  world.March(allyArmy, {12, 8}, 60);
  EXPECT_EQ(rallyOf(allyArmy), &allyArmy);
  EXPECT_EQ(rallyOf(army), &allyArmy);  // led by the base's owner, even while the leader is away
  // The group still lists the army, but an army that is itself on the march is no longer found to
  // be part of it.
  world.March(army, {9, 9}, 60);
  EXPECT_EQ(rallyOf(army), nullptr);

  // At the player's own base, only groups on the same hex count.
  EntityData& second = world.AddArmy({2, 2});
  EntityData& leader = world.AddArmy({5, 5});
  // The leader stands at {5, 5} and the participant at {2, 2}, so the membership alone is not
  // enough until the leader moves there.
  world.AddGroup(leader, {&second});
  EXPECT_EQ(rallyOf(second), nullptr);
  world.MoveTo(leader, {2, 2});
  EXPECT_EQ(rallyOf(second), &leader);
}

TEST_F(RalliesTest, KnowTheirParticipantsAndJoiners) {
  GroupData& group = world.AddGroup(allyArmy, {&allyArmy});
  // This participant has no entity on the continent. It is left out of the participants' entities,
  // and a lookup by its user id 77 gives null instead of failing.
  group.participants.emplace_back("gone", 77, 0, ParticipantState::Waiting);
  EXPECT_THAT(RallyUtils::GetRallyParticipantEntities(world, allyArmy), ElementsAre(Pointer(&allyArmy)));
  EXPECT_EQ(RallyUtils::GetParticipatingEntity(world, world.ally.uid, &group), &allyArmy);
  EXPECT_EQ(RallyUtils::GetParticipatingEntity(world, 77, &group), nullptr);
  EXPECT_FALSE(RallyUtils::IsUserInvolvedOrEnrouteTo(world, allyArmy, world.me.uid));

  EntityData& late = world.AddArmy({2, 2});
  EntityData& lost = world.AddArmy({2, 2});
  // The late army sets out first but travels for 60, the others for 30. The expected order below
  // therefore has army before late.
  for (EntityData* marcher : {&late, &army, &lost}) {
    world.March(*marcher, {2, 8}, marcher == &late ? 60 : 30);
    marcher->moveIntent = EntityEnteredHexOutcome::JoinGroup;
  }
  // An army on its way to the same hex for another leader's rally does not count as en route to
  // this one.
  lost.rallyLeaderEid = "another";
  EXPECT_THAT(RallyUtils::GetEnrouteEntities(world, allyArmy), ElementsAre(Pointer(&army), Pointer(&late)));
  // Heading for the hex is enough to be listed as en route, but the user counts as involved only
  // once the army names this rally's leader, as it does two lines further down.
  EXPECT_FALSE(RallyUtils::IsUserInvolvedOrEnrouteTo(world, allyArmy, world.me.uid));
  army.rallyLeaderEid = allyArmy.eid;
  EXPECT_TRUE(RallyUtils::IsUserInvolvedOrEnrouteTo(world, allyArmy, world.me.uid));
  world.AddGroup(allyBase, {});
  EXPECT_FALSE(RallyUtils::IsUserInvolvedOrEnrouteTo(world, allyBase, world.me.uid));
  // For a group at a base the intent decides: the same march counts when it is meant to reinforce
  // the base, not when it is meant to join a group.
  army.moveIntent = EntityEnteredHexOutcome::ReinforceBase;
  EXPECT_TRUE(RallyUtils::IsUserInvolvedOrEnrouteTo(world, allyBase, world.me.uid));
}

// A rally is pending while it gathers at the leader's base. It can then be found by that hex or by
// its target, but only for the alliance it belongs to.
TEST_F(RalliesTest, GatherAtTheBaseOfTheirLeader) {
  EXPECT_FALSE(RallyUtils::HasPendingRally(world, world.ally.uid));
  world.AddGroup(allyArmy, {&allyArmy}).targetPos = {12, 8};
  EXPECT_TRUE(RallyUtils::HasPendingRally(world, world.ally.uid));
  EXPECT_EQ(RallyUtils::GetPendingRallyAt(world, {2, 8}, world.me.aid), &allyArmy);
  EXPECT_EQ(RallyUtils::GetPendingRallyAt(world, {2, 8}, world.enemy.aid), nullptr);
  EXPECT_EQ(RallyUtils::GetPendingRallyAt(world, {2, 8}, world.me.aid, allyArmy.eid), &allyArmy);
  // An empty leader id is not the same as leaving the argument out: it is a filter that matches no
  // rally here.
  EXPECT_EQ(RallyUtils::GetPendingRallyAt(world, {2, 8}, world.me.aid, ""), nullptr);
  EXPECT_EQ(RallyUtils::GetPendingRallyWithTargetPos(world, {12, 8}, world.me.aid), &allyArmy);
  EXPECT_EQ(RallyUtils::GetPendingRallyWithTargetPos(world, {12, 9}, world.me.aid), nullptr);
  // The state and the march change together, as when a rally departs. It stops being pending and
  // is found instead among the rallies en route to its target.
  allyArmy.groupData->state = GroupState::Traveling;
  world.March(allyArmy, {12, 8}, 60);
  EXPECT_FALSE(RallyUtils::HasPendingRally(world, world.ally.uid));
  EXPECT_EQ(RallyUtils::GetEnrouteToRally(world, {12, 8}, world.me.aid), &allyArmy);
}

// The army starts at its own base, where a gathering rally is valid. Away from it, a rally needs a
// reason to stand there: a harvest or an opponent.
TEST_F(RalliesTest, AreValidIfTheirStateFitsTheirPosition) {
  EXPECT_FALSE(RallyUtils::IsValidRally(world, army));
  GroupData& group = world.AddGroup(army, {&army});
  EXPECT_TRUE(RallyUtils::IsValidRally(world, army));
  group.state = GroupState::Ready;
  EXPECT_FALSE(RallyUtils::IsValidRally(world, army));  // a rally that is ready must have left

  // At {9, 9} the group is neither harvesting nor fighting, so being ready there is not enough.
  world.MoveTo(army, {9, 9});
  EXPECT_FALSE(RallyUtils::IsValidRally(world, army));
  army.harvestData.emplace();
  EXPECT_TRUE(RallyUtils::IsValidRally(world, army));
  army.harvestData.reset();
  group.opponentId = enemyBase.eid;
  GroupData& enemyGroup = world.AddGroup(enemyBase, {});
  // The opponents must name each other. While the enemy's group names someone else, this rally's
  // claim to be fighting it does not make it valid.
  enemyGroup.opponentId = "another";
  EXPECT_FALSE(RallyUtils::IsValidRally(world, army));
  enemyGroup.opponentId = army.eid;
  EXPECT_TRUE(RallyUtils::IsValidRally(world, army));
  EXPECT_EQ(RallyUtils::FindOpponentGroup(world, army), &enemyBase);
}

// The first call fills an empty list with buildings 1 and 2. The second updates building 2 from 20
// to 5 and ignores building 3, which is unknown by then; building 1 is not mentioned and keeps its
// 10.
TEST_F(RalliesTest, UpdateTheHealthOfKnownBuildings) {
  ParticipantData& participant = world.AddGroup(army, {&army}).participants[0];
  const auto set = [&](std::initializer_list<std::pair<int, int>> healths) {
    std::vector<HealthBackBuildingData> buildings;
    for (const auto& [id, health] : healths) {
      // emplace_back appends the building and returns it, so back() on the next line refers to the
      // same one.
      buildings.emplace_back().id = id;
      buildings.back().curHp = health;
    }
    RallyUtils::SetParticipantHealthBackData(army, army.eid, buildings);
  };
  set({{1, 10}, {2, 20}});
  set({{2, 5}, {3, 30}});
  ASSERT_EQ(participant.buildingHealthData.size(), 2u);
  EXPECT_EQ(participant.buildingHealthData[0].curHp, 10);
  EXPECT_EQ(participant.buildingHealthData[1].curHp, 5);
}

// At first everything prevents joining; each case then removes one reason.
TEST_F(RalliesTest, ReportFirstReasonNotToJoin) {
  using Outcome = RallyJoinOutcome;
  // The site belongs to another alliance, is claimed, is in combat and has no group. The joiner
  // has no alliance, a commander who cannot attack and a base of level 3 where 4 is needed.
  EntityData& site = world.Add(EntityType::SacredSite, {8, 8}, world.enemy);
  site.ssState = SacredSiteState::Claimed;
  site.combatId = "c";
  army.aid = 0;
  army.configId = "woodcutter";
  Give(base, "clvl", 3);
  // The rows have to follow the order of the checks in CanJoinGroup. Adding the group with the
  // army as its one allowed participant sets up two later reasons at once, a full group and a user
  // already involved. Failed_GroupLeft has no row, because it applies to groups led by an army and
  // this one is led by a site.
  const struct {
    Outcome outcome;
    std::function<void()> removeReason;
  } cases[] = {
      {Outcome::Failed_NoAlliance, [&] { army.aid = world.me.aid; }},
      {Outcome::Failed_WrongAlliance, [&] { site.aid = world.me.aid; }},
      {Outcome::Failed_JoinerTooLow, [&] { Give(base, "clvl", 4); }},
      {Outcome::Failed_ClaimedSS, [&] { site.ssState = SacredSiteState::Inactive; }},
      {Outcome::Failed_InactiveSS, [&] { site.ssState = SacredSiteState::Overtime; }},
      {Outcome::Failed_NoGroup, [&] { world.AddGroup(site, {&army}, GroupState::Fighting).maxParticipants = 1; }},
      {Outcome::Failed_GroupFull, [&] { site.groupData->maxParticipants = 2; }},
      {Outcome::Failed_GroupInCombat, [&] { site.combatId.clear(); }},
      {Outcome::Failed_UserInvolved, [&] { site.groupData->participants[0].uid = world.ally.uid; }},
      {Outcome::Failed_InvalidCommander, [&] { army.configId = "scout"; }},
      {Outcome::Success, [] {}},
  };
  // The outcome is checked before the reason is removed, so each step prepares the next row. The
  // last row has an empty function rather than none, since it is called too.
  for (const auto& [outcome, removeReason] : cases) {
    EXPECT_EQ(RallyUtils::CanJoinGroup(world, site, army), outcome);
    removeReason();
  }
}

TEST_F(RalliesTest, CanBeJoinedUntilTheyLeave) {
  using Outcome = RallyJoinOutcome;
  const auto canJoin = [&](std::string_view commander = {}) {
    return RallyUtils::CanJoinGroup(world, allyArmy, world.me.uid, world.me.aid, commander);
  };
  // Level 1 is too low to attack, yet the rally to the forest can be joined, because its target is
  // not a player.
  Give(base, "clvl", 1);
  GroupData& group = world.AddGroup(allyArmy, {&allyArmy});
  group.targetPos = {9, 9};
  world.Add(ObjectType::Harvestable, {9, 9}, "forest");
  EXPECT_EQ(canJoin("woodcutter"), Outcome::Success);
  // The forest calls for harvesting: the woodcutter's class has the Wood action, the guard's has
  // just Attack. Without a commander, as in the next line, this check is skipped.
  EXPECT_EQ(canJoin("guard"), Outcome::Failed_InvalidCommander);
  EXPECT_EQ(canJoin(), Outcome::Success);
  // The target id, not the target position, turns the rally into an attack on a player and brings
  // the level check into play.
  group.targetId = enemyBase.eid;
  EXPECT_EQ(canJoin(), Outcome::Failed_JoinerTooLow);
  world.Remove(base);  // a player without a base also counts as too low
  EXPECT_EQ(canJoin(), Outcome::Failed_JoinerTooLow);
  // Without a player as its target the rally skips the level check again, so the missing base no
  // longer matters and the check of the group's state is reached.
  group.targetId.clear();
  group.state = GroupState::Traveling;
  EXPECT_EQ(canJoin(), Outcome::Failed_GroupLeft);
}

TEST_F(RalliesTest, StartOnlyAgainstValidTargets) {
  using CanRally = RallyUtils::CanRally;
  // Four harvestables cover the cases: a rally-only forest and an endless tree can be rallied to,
  // while a solo-only bush and an exhausted tree cannot.
  world.Add(ObjectType::Harvestable, {5, 5}, "forest").quantity = 9;
  world.Add(ObjectType::Harvestable, {5, 7}, "tree").quantity = -1;
  world.Add(ObjectType::Harvestable, {5, 9}, "bush").quantity = 9;
  world.Add(ObjectType::Harvestable, {5, 11}, "tree").quantity = 0;
  world.AddArmy({8, 3}, world.enemy);
  EntityData& site = world.Add(EntityType::SacredSite, {8, 5}, world.enemy);
  // The site needs both the contested state and a group to be offered. The control point further
  // down has no group and is not offered.
  site.ssState = SacredSiteState::Contested;
  world.AddGroup(site, {});
  world.Add(EntityType::AllianceHome, {8, 7}, world.enemy);
  world.Add(EntityType::ControlPoint, {8, 9}, world.enemy);
  world.AddBase({8, 11}, world.enemy).isSafe = true;
  // The enemy base is in combat, which must not prevent a rally against it: its row at {12, 8}
  // expects Success.
  enemyBase.combatId = "c";
  // The two answers may differ. The alliance home at {8, 7} and the base marked isSafe at {8, 11}
  // are offered as enemy locations, though a rally against them cannot start now. The ally's base
  // at {2, 8} fails both ways.
  const struct {
    HexPos pos;
    CanRally canStart;
    bool isOffered;
  } cases[] = {
      {{-1, 5}, CanRally::InvalidPos, false},      {{0, 0}, CanRally::InvalidBiome, false},
      {{5, 5}, CanRally::Success, true},           {{5, 7}, CanRally::Success, true},
      {{5, 9}, CanRally::Failure, false},          {{5, 11}, CanRally::Failure, false},
      {{8, 3}, CanRally::NotARally, false},        {{8, 5}, CanRally::Success, true},
      {{8, 7}, CanRally::CanAttackFailure, true},  {{8, 9}, CanRally::CanAttackFailure, false},
      {{8, 11}, CanRally::CanAttackFailure, true}, {{12, 8}, CanRally::Success, true},
      {{2, 8}, CanRally::CanAttackFailure, false},
  };
  // Both functions are asked about the same hex, and the position is printed on failure to tell
  // the rows apart.
  for (const auto& [pos, canStart, isOffered] : cases) {
    EXPECT_EQ(RallyUtils::CanStartRallyAt(world, pos, world.me.uid, world.me.aid), canStart) << pos.ToString();
    EXPECT_EQ(RallyUtils::IsRallyableLocation(world, pos, world.me.uid, world.me.aid), isOffered) << pos.ToString();
  }
}

TEST_F(RalliesTest, LaunchEarlyOnlyAgainstTheComputer) {
  EXPECT_FALSE(RallyUtils::CanLaunchNow(world, nullptr));
  EXPECT_FALSE(RallyUtils::CanLaunchNow(world, &army));
  GroupData& group = world.AddGroup(army, {&army});
  group.targetPos = {9, 9};
  // The group has a target but just its leader, and a launch needs at least two participants.
  EXPECT_FALSE(RallyUtils::CanLaunchNow(world, &army));
  group.participants.emplace_back(allyArmy.eid, world.ally.uid, 0, ParticipantState::Ready);
  EXPECT_TRUE(RallyUtils::CanLaunchNow(world, &army));
  // The decision rests on whoever owns the hex at targetPos, so moving the target onto the enemy's
  // base is enough to forbid the launch.
  group.targetPos = enemyBase.pos.next;
  EXPECT_FALSE(RallyUtils::CanLaunchNow(world, &army));
  // Giving the base to the computer's user makes it a target that is not a player, so the early
  // launch is allowed again.
  enemyBase.uid = world.computer.uid;
  EXPECT_TRUE(RallyUtils::CanLaunchNow(world, &army));
  group.state = GroupState::Traveling;
  EXPECT_FALSE(RallyUtils::CanLaunchNow(world, &army));
  // The overload for active rallies ignores the traveling state that has just stopped the other
  // one. It reads the same entity as army, so removing the group below changes its answer.
  const ActiveRallyData active(world.continent().TryGetEntity(army.eid), nullptr, nullptr);
  EXPECT_TRUE(RallyUtils::CanLaunchNow(world, active));
  army.groupData.reset();
  EXPECT_FALSE(RallyUtils::CanLaunchNow(world, active));
}

TEST_F(RalliesTest, AgainstNPCsRequireACommonsLevel) {
  // The rows in RulesForTest are 10 -> 5 and 20 -> 9, with an unlock level of 6. Levels 1 and 10
  // find 5, raised to 6. Level 15 is a tie and keeps the first row, while 16 is nearer to 20.
  // Level 99 lies beyond the last row and still uses it.
  const std::pair<int, int> cases[] = {{1, 6}, {10, 6}, {15, 6}, {16, 9}, {99, 9}};
  for (const auto& [commanderLevel, level] : cases) {
    EXPECT_EQ(RallyUtils::GetMinCommonsLevelForNPCRally(commanderLevel), level) << commanderLevel;
  }
}

}  // namespace
}  // namespace WorldShared
