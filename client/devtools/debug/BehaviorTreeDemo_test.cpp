/*
 * Runs the adventurer without the engine's timer and checks the printed text, the status of the
 * tree and the player's values. The fixture ticks clock and tree by hand, so a test can skip hours
 * or set a need directly and then follow the decisions hour by hour.
 */
#include "client/devtools/debug/BehaviorTreeDemo.h"

#include "engine/core/OutputForTest.h"

namespace {

using Status = BTBehavior::Status;

struct BehaviorTreeDemoTest : testing::Test {
  // Ticks the clock before the tree, as the demo's own loop does, and returns the status of the
  // last hour only.
  Status Tick(int hours = 1) {
    Status status{};
    for (int i = 0; i < hours; ++i) {
      game.Tick();
      status = ai.Tick();
    }
    return status;
  }
  engine::OutputForTest output;  // must precede `game`, whose constructor prints
  MockGame game;
  MPBT_PlayerAI ai{game};
  MockPlayer& player = game.player;
};

// The status of a node decides where the next tick continues: "Running" continues the same action.
TEST_F(BehaviorTreeDemoTest, ExploresUntilInjuredAndThenGoesToHeal) {
  EXPECT_EQ(output.Take(), "Dorvik healed for 2147483647. HP=2147483647(not injured)\nFull Health!\n");
  EXPECT_EQ(Tick(), Status::Running);
  EXPECT_EQ(output.Take(),
            "Set new target!: The Darker Dungeon\nMoving to The Darker Dungeon. Distance to target is 7\n");
  EXPECT_EQ(game.ToString(), "hourOfDay=1 dayOfWeek=1 day=1");
  // Together with the first tick, this brings the player to position 7, one step before the
  // dungeon.
  Tick(6);
  output.Take();
  Tick();
  EXPECT_EQ(output.Take(),
            "Arived at The Darker Dungeon\nExploring The Darker Dungeon\nDorvik took 2 damage. HP=11(not injured)\n");
  // Hunger 10 comes from eight steps at 1 each and one exploration at 2.
  EXPECT_EQ(player.ToString(), "Dorvik level=1 xp=2 loot=3 coins=0 hp=11/13 hunger=10/22 pos=8 speed=1 ");
  while (!player.IsInjured()) EXPECT_EQ(Tick(), Status::Running);
  output.Take();
  EXPECT_EQ(Tick(), Status::Success) << "an injury must end the exploration";
  EXPECT_EQ(output.Take(), "");
  Tick();
  EXPECT_TRUE(output.Take().starts_with("Set new target!: The Happy Hospital\n"));
}

TEST_F(BehaviorTreeDemoTest, DutiesComeFirst) {
  // 30 is the smallest load that counts as full. The market is two steps away, and the second tick
  // both arrives and sells.
  player.loot = 30;
  Tick(2);
  EXPECT_EQ(player.coins, 60);
  EXPECT_EQ(Tick(), Status::Success);
  // The next tick makes it hour 97, and 97 / 24 + 1 is day 5, the day of the castle duty.
  game.hour = 4 * 24;
  Tick();
  EXPECT_EQ(player.target, game.castle.get());
  // The tick above moved from 2 to 1. The first of these arrives and guards, the second guards
  // again, for 1 experience each.
  Tick(2);
  EXPECT_EQ(player.xp, 2);
}

}  // namespace
