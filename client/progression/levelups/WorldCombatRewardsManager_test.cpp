/*
 * Checks what the manager remembers of past battles and how rewards travel over the screen. The
 * first two tests log in, call Init, report outcomes through CombatManager and read them back with
 * GetBufferedEvent. The last one spawns rewards directly and follows them by counting the children
 * of the floating text container while frames run at a fixed step.
 */
#include "client/progression/levelups/WorldCombatRewardsManager.h"

#include "client/combat/session/CombatManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/rules/data/DataForTest.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/ui/items/PlayerGoodsTest.h"
#include "engine/core/Time.h"

namespace {

struct BattleRewardsTest : Hux::Zentro::FixedRepliesTest {
  BattleRewardsTest() { config.GameComponents = {Hux::Zentro::CreateManager<CombatManager>}; }
};

TEST_F(BattleRewardsTest, RemembersTheLastThreeBattles) {
  Login();
  WorldCombatRewardsManager::Init();
  // Four outcomes go into three slots, so "d" takes the slot of "a" while "b", "c" and "d" can
  // still be found.
  for (const char* id : {"a", "b", "c", "d"}) {
    CombatOutcomeEvent outcome;
    outcome.battleKnobId = id;
    Hux::Zentro::Hub::Find<CombatManager>()->CombatOutcome(outcome);
  }
  EXPECT_EQ(WorldCombatRewardsManager::GetBufferedEvent("a"), nullptr);
  for (const char* id : {"b", "c", "d"}) {
    const auto event = WorldCombatRewardsManager::GetBufferedEvent(id);
    EXPECT_TRUE(event && event->battleKnobId == id);
  }
}

TEST_F(BattleRewardsTest, OutcomeWithRewardsIsPreferred) {
  Login();
  WorldCombatRewardsManager::Init();
  auto& battles = *Hux::Zentro::Hub::Find<CombatManager>();
  CombatOutcomeEvent ownOutcome;
  ownOutcome.battleKnobId = "fought here";
  CombatOutcomeEvent fromBackend = ownOutcome;
  fromBackend.rewardsData.emplace().rewards.emplace_back();
  battles.CombatOutcome(ownOutcome);
  battles.CombatOutcome(fromBackend);
  // The outcome without rewards is reported both before and after the one with rewards, so neither
  // "first wins" nor "last wins" would pass.
  battles.CombatOutcome(ownOutcome);
  const auto event = WorldCombatRewardsManager::GetBufferedEvent("fought here");
  ASSERT_TRUE(event && event->rewardsData);
  EXPECT_EQ(event->rewardsData->rewards.size(), 1u);
}

struct BattleDoobersTest : PlayerGoodsTest {
  BattleDoobersTest() {
    FloatingTextManager::Initialize();
    DooberManager::Initialize();
    // The test body dereferences both instances without a check, so the fixture waits here until
    // they exist.
    EXPECT_TRUE(Until([] { return FloatingTextManager::Instance() && DooberManager::Instance(); }));
  }

  const DataForTest data{{"Items.json", R"({"wood": {"id": "wood"},
                                         "shard_a": {"id": "shard_a", "type": "Shard"},
                                         "shard_b": {"id": "shard_b", "type": "Shard"}})"}};
  // Each frame advances the clock by 0.05, so the 60 frames below span 3 seconds and the next 80
  // span 4, whatever the speed of the machine.
  const engine::time::FixedStep step{0.05f};
};

TEST_F(BattleDoobersTest, ShardsRestSideBySideBeforeTheyAreCounted) {
  const engine::SceneObject& flying = *FloatingTextManager::Instance()->GetContainer();
  // Positions are given in the container's local space, so that they can be compared with
  // LocalPosition below.
  const auto anchor = [&](std::string_view name, const engine::Vector3& position) {
    DooberManager::DooberAnchors.RegisterDooberAnchor(name, flying.ToWorld(position));
  };
  anchor(DooberAnchorsContainer::DOOBER_TYPE_XP, {500, 300, 0});
  anchor(DooberAnchorsContainer::DOOBER_TYPE_SHARD, {0, 200, 0});
  WorldCombatRewardsManager::SpawnCombatDoobers(
      {},
      {1, "battle", "army", {{"inv", "shard_a", 1}, {"cycle", "day", 1}, {"inv", "wood", 9}, {"inv", "shard_b", 1}}});
  // Four rewards make three objects: the "cycle" entry has none, and the nine pieces of wood share
  // one.
  ASSERT_EQ(flying.ChildCount(), 3u);
  game.RunFrames(60);
  ASSERT_EQ(flying.ChildCount(), 2u) << "only the shards may be left once the wood is counted";
  // The shards rest 150 apart, centred on the shard anchor at x = 0.
  EXPECT_NEAR(flying.Child(0)->LocalPosition().x, -75, 1);
  EXPECT_NEAR(flying.Child(1)->LocalPosition().x, 75, 1);
  game.RunFrames(80);
  EXPECT_EQ(flying.ChildCount(), 0u);
}

}  // namespace
