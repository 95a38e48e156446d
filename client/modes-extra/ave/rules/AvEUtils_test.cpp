/*
 * Checks how a map's event times are searched and how they decide whether the player is offered a
 * replay. The fixture supplies a small two-node map and a fixed clock. The checks within a test
 * build on each other, as each one changes the map or the stored visit that the next one reads.
 */
#include "client/modes-extra/ave/rules/AvEUtils.h"

#include <gtest/gtest.h>

#include <limits>

#include "client/core/runtime/Time.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Time.h"
#include "engine/platform/Preferences.h"

namespace {

// A map with the local player on it. Its second island was won at time 200.
struct AvEUtilsTest : testing::Test {
  AvEUtilsTest() {
    engine::preferences::DeleteAll();
    map._id = "boat";
    map.startTS = 50;
    map.participants[LocalPlayerUtils::uid()];
    map.nodes.resize(2);
    map.nodes[0].type = AvE::NodeType::Start;
    map.nodes[0].clearedTS = 100;
    map.nodes[1].revealedTS = 101;
    map.nodes[1].clearedTS = 200;
    Hux::Time::SetNow(1000);
  }
  // The clock is global, so the real time is put back; otherwise later tests would run at 1000.
  ~AvEUtilsTest() override { Hux::Time::SetNow(Hux::Time::ToPosixTime(engine::UtcNow())); }

  AvE::InstanceData map;
};

TEST_F(AvEUtilsTest, FindsPreviousAndNextEvent) {
  using Limits = std::numeric_limits<std::int32_t>;
  EXPECT_EQ(AvEUtils::GetNextNodeEventTS(&map, 101, 1), 200);
  EXPECT_EQ(AvEUtils::GetNextNodeEventTS(&map, 101, -1), 100);
  // The search leaves out the given time itself: 200 is the last event, so nothing follows it and
  // the limit is returned.
  EXPECT_EQ(AvEUtils::GetNextNodeEventTS(&map, 200, 1), Limits::max());
  EXPECT_EQ(AvEUtils::GetNextNodeEventTS(&map, 100, -1), Limits::min()) << "a timestamp of 0 must not be an event";
}

TEST_F(AvEUtilsTest, OffersReplayOfUnseenEvents) {
  EXPECT_TRUE(AvEUtils::ShouldShowReplay(map)) << "a player who has never been there must see the replay";
  AvEUtils::SetLastObservedTS("boat", 101);
  EXPECT_TRUE(AvEUtils::ShouldShowReplay(map));
  AvEUtils::SetLastObservedTS("boat", 200);
  EXPECT_FALSE(AvEUtils::ShouldShowReplay(map));
  AvEUtils::SetLastObservedTS("raft", 900);
  EXPECT_EQ(AvEUtils::GetLastObservedTS(map), 50) << "the last visit must be stored separately for each map";
  // The events at 101 and 200 are later than the last visit of 50, so only the uncleared start
  // node can rule out the replay here.
  map.nodes[0].clearedTS = 0;
  EXPECT_FALSE(AvEUtils::ShouldShowReplay(map)) << "there must be no replay before the squad has landed";
  map.nodes[0].clearedTS = 100;
  map.participants.clear();
  EXPECT_FALSE(AvEUtils::ShouldShowReplay(map)) << "a guest must not see the replay";
}

}  // namespace
