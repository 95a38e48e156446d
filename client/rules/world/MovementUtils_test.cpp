/*
 * Checks the march rules against a small world whose clock, `world.now`, the tests set by hand in
 * milliseconds. The cases cover progress over time, travel times, commander speeds, redirected and
 * refused marches, the effect of rallies and combat, attack costs, and base moves. Most tests
 * share a base and an army of the same player on one hex. Captured output is compared where a
 * function reports a problem instead of returning it.
 */
#include "client/rules/world/MovementUtils.h"

#include <gmock/gmock.h>

#include <algorithm>

#include "client/rules/world/HexUtils.h"
#include "client/rules/world/RulesForTest.h"
#include "engine/core/OutputForTest.h"

using testing::EndsWith;
using testing::HasSubstr;
using testing::StartsWith;
using testing::ThrowsMessage;

namespace WorldShared {
namespace {

// Members are initialized in order of declaration, so `rules` exists before the world is built,
// and `world` before the references into it.
struct MarchesTest : testing::Test {
  const RulesForTest rules;
  ContinentForTest world;
  EntityData& base = world.AddBase({1, 0});
  EntityData& army = world.AddArmy({1, 0}, world.me, "scout");
  engine::OutputForTest output;
};

TEST_F(MarchesTest, ShowProgressBetweenHexes) {
  const struct {
    // `at` is the number of milliseconds since departure; -1 lies before it.
    std::int64_t duration, at;
    float progress, remaining;
    bool isShownMoving;
  } cases[] = {
      {10'000, -1, 0, 10.001f, false},       {10'000, 5, 0.001f, 9.995f, false}, {10'000, 5000, 0.5f, 5, true},
      {10'000, 9995, 0.999f, 0.005f, false}, {10'000, 10'000, 1, 0, false},      {10'000, 12'000, 1, 0, false},
      {20, 10, 0.999f, 0.01f, true},  // no time is left between departure and arrival
  };
  for (const auto& [duration, at, progress, remaining, isShownMoving] : cases) {
    // The clock stands still and the march is shifted around it: with `at` 5000 and a duration of
    // 10000 it began 5 s ago and ends in 5 s.
    army.pos = {{1, 0}, {2, 0}, world.now - at, world.now - at + duration};
    EXPECT_NEAR(MovementUtils::GetProgress(world, army), progress, 1e-6) << at;
    EXPECT_FLOAT_EQ(MovementUtils::GetSecondsRemaining(world, army), remaining) << at;
    EXPECT_EQ(MovementUtils::IsVisuallyMoving(world, army), isShownMoving) << at;
  }
  // Halfway between {1, 0} and {9, 0} the nearest hex is {5, 0}.
  army.pos = {{1, 0}, {9, 0}, world.now - 5000, world.now + 5000};
  EXPECT_EQ(HexUtils::GetClosestHex(world, army), (HexPos{5, 0}));
  EXPECT_FALSE(MovementUtils::IsVisuallyMoving(world, base));
}

TEST_F(MarchesTest, SlowDownOnLongDistances) {
  const struct {
    float speed, distance, seconds;
  } cases[] = {{1, 0, 0}, {1, 5, 5}, {1, 10, 10}, {1, 15, 10 + 5 / 0.75f}, {1, 30, 50}, {2, 30, 25}, {0, 0, 0}};
  for (const auto& [speed, distance, seconds] : cases) {
    EXPECT_FLOAT_EQ(MovementUtils::GetTravelTimeSeconds(speed, distance), seconds) << distance << " at speed " << speed;
  }
  EXPECT_THAT(output.Take(), testing::IsEmpty());
  // The implausible speed is reported, yet the result is still 5 / 25 = 0.2.
  EXPECT_FLOAT_EQ(MovementUtils::GetTravelTimeSeconds(25, 5), 0.2f);
  EXPECT_THAT(output.Take(), StartsWith("Error: GetTravelTimeSeconds speed 25 is wrong format, ought to be "
                                        "hexesPerSecond\n+"));

  // A march of exactly FastTravelDistance leaves nothing for the later stretches, so their speeds
  // must not affect the result.
  const DataForTest abrupt{{"global_values.json", R"({"TravelTimeInfo": {"FastTravelDistance": 10}})"}};
  EXPECT_FLOAT_EQ(MovementUtils::GetTravelTimeSeconds(1, 10), 10);
}

TEST_F(MarchesTest, GoAtTheSpeedOfTheirCommander) {
  EXPECT_FLOAT_EQ(MovementUtils::GetSpeed(world, army), 1);
  EXPECT_EQ(MovementUtils::GetSpeed(world, base), 0);
  // Two of the three bonuses of 50 percent match. The expected speed of 2 shows that they are
  // added; compounding would give 2.25.
  for (const char* tag : {"scout", "Scout", "Guard"}) {  // the last one does not apply
    EntityAttributeUtils::AddAttribute(army, {"stat.moveSpeed", 50, 0, StackType::Percent, {tag}, {}});
  }
  EXPECT_FLOAT_EQ(MovementUtils::GetSpeed(world, army), 2);
}

TEST_F(MarchesTest, CanBeReversedAndRedirected) {
  const std::int64_t start = world.now;
  // A leftover offset, which a march from standstill has to clear.
  army.pos.offsetX = 3;
  MovementUtils::MoveTo(world, army, {11, 0}, 1);
  EXPECT_EQ(army.pos.prevTS, start);
  EXPECT_NEAR(army.pos.nextTS, start + 10'000, 1);
  EXPECT_EQ(army.pos.offsetX, 0);

  world.now += 5000;
  // Redirects a copy, so that `army` can still be turned back from the same march below.
  EntityData other = army;
  MovementUtils::MoveTo(world, other, {9, 0}, 1);  // from halfway, at {6, 0}
  EXPECT_EQ(other.pos.prev, (HexPos{1, 0}));
  EXPECT_NEAR(other.pos.offsetX, 5 * HexUtils::HEX_WIDTH, 0.01);
  // The 10 ms departure animation counts as already played.
  EXPECT_EQ(other.pos.prevTS, world.now - 10);
  // Three hexes remain from {6, 0} to {9, 0}, which is 3 s at speed 1.
  EXPECT_NEAR(other.pos.nextTS, world.now + 3000, 2);

  // Sets the clock back to 4 s after departure. Turning back then takes 4 s, and the mirrored
  // start lies 6 s in the past.
  world.now -= 1000;
  MovementUtils::MoveTo(world, army, {1, 0}, 1);
  EXPECT_EQ(army.pos.prev, (HexPos{11, 0}));
  EXPECT_EQ(army.pos.next, (HexPos{1, 0}));
  EXPECT_EQ(army.pos.nextTS, world.now + 4000);
  EXPECT_NEAR(army.pos.prevTS, world.now - 6000, 1);
}

TEST_F(MarchesTest, DoNotStartWithoutSpeed) {
  world.March(army, {5, 0}, 60);
  world.now += 30'000;
  const EntityPosData before = army.pos;
  // These speeds lead to an infinite, a negative and a NaN travel time.
  for (const float speed : {0.0f, -1.0f, std::numeric_limits<float>::quiet_NaN()}) {
    MovementUtils::MoveTo(world, army, {9, 9}, speed);
    EXPECT_EQ(army.pos.next, before.next);
    EXPECT_EQ(army.pos.nextTS, before.nextTS);
    // The offset is moved before the travel time is known, so this shows that a refusal restores
    // it too.
    EXPECT_EQ(army.pos.offsetX, 0);
  }
  // One line of output for each refused speed.
  EXPECT_EQ(std::ranges::count(output.Take(), '\n'), 3);
}

TEST_F(MarchesTest, RalliesAndBattlesPreventMarches) {
  EXPECT_TRUE(MovementUtils::CanMove(world, army));
  army.combatId = "c";
  EXPECT_FALSE(MovementUtils::CanMove(world, army));
  army.combatId.clear();

  EntityData& leader = world.AddArmy({1, 0}, world.me, "scout");
  GroupData& group = world.AddGroup(leader, {&leader, &army});
  EXPECT_TRUE(MovementUtils::CanMove(world, army));
  EXPECT_FALSE(MovementUtils::CanMove(world, leader));
  // Once a rally led by an army is ready, its members can no longer march on their own.
  group.state = GroupState::Ready;
  EXPECT_FALSE(MovementUtils::CanMove(world, army));
  // Ends the first rally, so that the army belongs just to the one at the base.
  leader.groupData.reset();
  world.AddGroup(base, {&army}, GroupState::Ready);
  EXPECT_TRUE(MovementUtils::CanMove(world, army));
  // Neither waiting nor ready, so even a rally at a base now holds its members.
  base.groupData->state = GroupState::Fighting;
  EXPECT_FALSE(MovementUtils::CanMove(world, army));
}

// The amount tells which cost was chosen: 1 for a target, 2 for a computer's base, 3 for an enemy
// player's holding, 0 for no attack.
TEST_F(MarchesTest, OnlyAttacksHaveACost) {
  world.AddBase({5, 5}, world.enemy);
  world.AddBase({5, 7}, world.ally);
  world.AddBase({5, 9}, world.computer);
  world.Add(EntityType::SacredSite, {5, 11}, {0, 0, EntityFaction::Neutral});
  world.Add(EntityType::SacredSite, {5, 13}, {0, 20, EntityFaction::Neutral});
  // Shares its hex with a target, whose cost of 1 must win over the 3 for the base.
  world.AddBase({9, 9}, world.enemy);
  world.Add(ObjectType::Attackable, {9, 9}, "robot");
  const struct {
    HexPos dest;
    std::int64_t food;
  } cases[] = {{{5, 5}, 3}, {{5, 7}, 0}, {{5, 9}, 2}, {{5, 11}, 0}, {{5, 13}, 3}, {{9, 9}, 1}, {{7, 7}, 0}};
  for (const auto& [dest, food] : cases) {
    const auto cost = MovementUtils::GetMoveRedeemer(world, army, dest);
    // A missing cost is counted as 0.
    EXPECT_EQ(cost ? cost->quantity : 0, food) << dest.ToString();
  }
  EXPECT_THAT([] { MovementUtils::GetMoveRedeemer("redeemer[res:food:1],redeemer[res:wood:1]"); },
              ThrowsMessage<std::runtime_error>(HasSubstr("more than one cost not supported cost=redeemer[res:food")));
}

TEST_F(MarchesTest, SomeBaseMovesRequireArmiesAtHome) {
  using Result = MovementUtils::ValidateTeleportResult;
  const auto canTeleport = [&](std::string_view itemId) {
    return MovementUtils::CanTeleport(world, base, MovementUtils::GetDestinationType(itemId));
  };
  EXPECT_EQ(canTeleport("base_move_to_home"), Result::Success);
  world.March(army, {5, 5}, 60);
  EXPECT_EQ(canTeleport("base_move_to_home"), Result::Success);  // an army counts as away only after its arrival
  // Now `prev` has left the base as well, which makes the army count as away.
  world.MoveTo(army, {5, 5});
  EXPECT_EQ(canTeleport("base_move"), Result::Success);
  for (const char* itemId : {"base_move_to_home", "base_move_to_random", "shovel"}) {
    EXPECT_EQ(canTeleport(itemId), Result::ArmyAway) << itemId;
  }
  EXPECT_THAT(output.Take(), EndsWith("Unknown item id for destination type: shovel\n"));
  base.combatId = "c";
  EXPECT_EQ(canTeleport("base_move"), Result::Combat);
  // The base is still in combat, so this also checks that the rally is reported first.
  world.AddGroup(army, {&army});
  EXPECT_EQ(canTeleport("base_move"), Result::RallyWaiting);
}

}  // namespace
}  // namespace WorldShared
