/*
 * Drives the store by dispatching actions and checks the state that results. The fixture logs a
 * player in and prepares a small map with that player as a participant; each test adds nodes and
 * then puts the map on display with SetInstanceData. One test steps a replay frame by frame, the
 * other answers crate claims with prepared replies. Fixture and store share one map object, so a
 * test can read the store's changes through its own pointer.
 */
#include "client/modes-extra/ave/store/AvEStore.h"

#include <gmock/gmock.h>

#include "client/combat/session/CombatManager.h"
#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/PlayerTest.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/assets/ContentTest.h"

namespace {

using AvE::NodeStatus;
using AvE::NodeType;
using Hux::Zentro::CreateManager;
using ReactiveViewLayer::Dispatcher;
using testing::ElementsAre;

// The map of the player's squad is on display.
struct AvEStoreTest : PlayerTest, engine::OwnContentForTest {
  // The participant entry is filled in last because it needs the uid of the player whom Login has
  // signed in. The clock stands at 1000 and the map ends at 9000, so the run is still open, while
  // an event stamped 2000 lies in the future.
  void SetUp() override {
    Write("text/preferences_key.txt", "key");
    engine::resources::Reload();
    config.GameComponents.push_back(CreateManager<Hux::Zentro::AlliancesManager>);
    config.GameComponents.push_back(CreateManager<CombatManager>);
    config.GameComponents.push_back(CreateManager<AvEManager>);
    AvEStore::EnsureInstance();
    Login();
    Hux::Time::SetNow(1000);
    map->_id = "boat";
    map->mapWidth = map->mapHeight = 5;
    map->endTS = 9000;
    map->participants[LocalPlayerUtils::uid()].uid = LocalPlayerUtils::uid();
  }
  // The store is a singleton, so what one test leaves behind would reach the next. The shutdown
  // detaches the tick callbacks, and the action without a map clears the record.
  void TearDown() override {
    Dispatcher::Dispatch(AvE::ModeShutdown());
    Dispatcher::Dispatch(AvE::SetInstanceData());
  }
  // The id is the node's index, read before the list grows: the first node gets id 0 and position
  // {0, 1}. Use the returned reference before the next call, since adding a node may move the
  // earlier ones.
  AvE::NodeData& Add(NodeType type, NodeStatus status) {
    const auto id = static_cast<std::int32_t>(map->nodes.size());
    AvE::NodeData& node = map->nodes.emplace_back();
    node.type = type;
    node.nodeId = id;
    node.pos = {id, 1};
    node.status = status;
    return node;
  }
  static const AvEState& State() { return *AvEStore::Instance().GetState(); }

  const DataForTest rules{{"ave.json", R"({"towerRevealRadius": 3})"}};
  const std::shared_ptr<AvE::InstanceData> map = std::make_shared<AvE::InstanceData>();
};

TEST_F(AvEStoreTest, ReplaysMissedEventsInOrder) {
  Add(NodeType::Start, NodeStatus::Cleared).clearedTS = 100;
  Add(NodeType::Tower, NodeStatus::Cleared).clearedTS = 300;
  Add(NodeType::Combat, NodeStatus::Revealed).revealedTS = 300;
  Add(NodeType::Combat, NodeStatus::Revealed).revealedTS = 2000;  // the backend's clock is ahead
  Dispatcher::Dispatch(AvE::SetInstanceData{map});
  Dispatcher::Dispatch(AvE::ModeReady());
  // Returns the replay times in the order in which they appear, starting with the one set by
  // StartReplay. Only changes are recorded, so the number of frames spent on each step does not
  // matter.
  const auto play = [&](std::int32_t since) {
    Dispatcher::Dispatch(AvE::StartReplay{since});
    std::vector<std::int32_t> times = {State().ReplayTS()};
    Dispatcher::Dispatch(AvE::PlayReplay());
    // The limit of 300 frames turns a replay that does not end into a failed expectation instead
    // of a hang.
    for (int i = 0; i < 300 && State().IsReplaying(); ++i) {
      world.RunFrames(1);
      NoxTimeManager::Instance().OnUpdate();
      if (State().ReplayTS() != times.back()) times.push_back(State().ReplayTS());
    }
    return times;
  };
  // From 50 the replay stops at 100 and then once at 300, although two nodes share that time. The
  // event at 2000 is left out because the clock says 1000, and -1 means that no replay is running.
  EXPECT_THAT(play(50), ElementsAre(50, 100, 300, -1));
  EXPECT_THAT(play(300), ElementsAre(300, -1)) << "a replay that starts at the last event must end at once";
  Dispatcher::Dispatch(AvE::StartReplay{50});
  Dispatcher::Dispatch(AvE::ModeShutdown());
  // Clears the map and then shows the same one again, as when the player leaves during a replay
  // and comes back.
  Dispatcher::Dispatch(AvE::SetInstanceData());
  Dispatcher::Dispatch(AvE::SetInstanceData{map});
  EXPECT_TRUE(State().IsReplaying()) << "the replay must go on when the player returns to the map";
  // The copy has the same nodes and times and differs only in its id, so the id alone must decide
  // whether the replay applies.
  const auto other = std::make_shared<AvE::InstanceData>(*map);
  other->_id = "raft";
  Dispatcher::Dispatch(AvE::SetInstanceData{other});
  EXPECT_FALSE(State().IsReplaying()) << "another map must not show the replay";
}

TEST_F(AvEStoreTest, RefusedCrateClaimReloadsTheMap) {
  Add(NodeType::SupplyCrate, NodeStatus::Actionable);
  Dispatcher::Dispatch(AvE::SetInstanceData{map});
  ReplyWithError("/ave/claimCrate/", "ID_AVE_NODE_INACCESSIBLE");
  Dispatcher::Dispatch(AvE::InteractWithNode{0});
  EXPECT_EQ(map->nodes[0].status, NodeStatus::Cleared) << "the crate must look claimed before the backend answers";
  EXPECT_TRUE(Until(world, [&] { return !Calls("/ave/fetchInstance/").empty(); })) << "a refusal must reload the map";

  // The first claim has marked the crate as cleared, so it is set back by hand to be claimed a
  // second time.
  map->nodes[0].status = NodeStatus::Actionable;
  Reply("/ave/claimCrate/", Hux::JSON::Parse(R"({"instanceData": {"_id": "boat", "mapWidth": 5, "mapHeight": 5,
    "nodes": [{"type": 2, "nodeId": 0, "pos": {"q": 0, "r": 1}, "status": 3, "clearedTS": 7}]}})"));
  Dispatcher::Dispatch(AvE::InteractWithNode{0});
  EXPECT_TRUE(Until(world, [&] { return State().InstanceData != map; }))
      << "the map in the reply must replace the old one";
  // The time 7 appears only in the prepared reply, which shows that the node came from there and
  // not from the local change.
  EXPECT_EQ(State().InstanceData->nodes[0].clearedTS, 7);
}

}  // namespace
