/*
 * Runs research from start to activation against the test backend, and checks the views that
 * depend on it: the light over the hall and the grid of nodes. ResearchTest counts the manager's
 * events, and its helpers send a request and wait for the next event. Because callbacks run before
 * events, the reply is known by then. A last test links two nodes by hand and needs neither a
 * login nor a backend.
 */
#include <gmock/gmock.h>

#include "client/economy/techtree/HallTest.h"
#include "client/economy/techtree/NoxSkillTreeManager.h"
#include "client/economy/techtree/TechTreeBuilding.h"
#include "client/economy/techtree/TechTreeISDP.h"
#include "client/economy/techtree/TechTreeUI.h"
#include "client/economy/techtree/TextureTwirl.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/rewards/SkillTreesManager.h"

namespace {

using Hux::Zentro::SkillTreesDB;
using Hux::Zentro::SkillTreesManager;
using testing::ElementsAre;
using TechState = TechTreeNode::TechState;

struct ResearchTest : HallTest {
  ResearchTest() {
    for (auto event : {&NoxSkillTreeManager::OnNodeUnlocked, &NoxSkillTreeManager::OnNodeUpdated,
                       &NoxSkillTreeManager::OnNodeRushed, &NoxSkillTreeManager::OnNodeFinalized}) {
      // One counter serves the four events, so Request can wait without knowing which of them will
      // follow.
      research().*event += [this](const std::string&) { ++notifications; };
    }
  }
  static NoxSkillTreeManager& research() { return *NoxSkillTreeManager::Instance(); }
  static SkillTreesDB& trees() { return SkillTreesManager::Instance()->db; }

  // Sends a request, waits until the listeners have been notified, and returns its error.
  template <class Ask>
  std::string Request(const Ask& ask) {
    // Stays "nothing" if the callback does not run, which differs from the empty text of a
    // success.
    std::string reply = "nothing";
    // Read before asking, so that an event sent during the request itself is noticed too.
    const int before = notifications;
    ask([&](const std::string& error, const SkillTreesDB*) { reply = error; });
    EXPECT_TRUE(Until([&] { return notifications > before; }));
    return reply;
  }
  std::string Begin(const std::string& tree, const std::string& node, int level) {
    return Request(
        [&](const auto& callback) { research().UnlockNodeLevel(tree, node, level, /*buyMissingSC=*/false, callback); });
  }
  std::string FinalizeResearch() {
    return Request([&](const auto& callback) { research().FinalizeSelectedNode(callback); });
  }

  int notifications = 0;
};

TEST_F(ResearchTest, RunsOneAtATimeUntilActivated) {
  bool hasTrees = false;
  research().RequestGetSkillTree([&](const std::string&, const SkillTreesDB* db) { hasTrees = db != nullptr; });
  // No waiting is needed, because loaded trees are passed to the callback within the call.
  EXPECT_TRUE(hasTrees) << "the skill trees must be known right after the login";
  EXPECT_EQ(research().GetFinalizeTimeRemaining(), -1);
  EXPECT_FALSE(research().HasResearchReady());

  EXPECT_EQ(Begin("lore_shore", "warm_kilns", 1), "");
  EXPECT_NE(Begin("lore_ford", "dry_boots", 1), "") << "a second research must be refused while one runs";
  EXPECT_TRUE(research().GetIsCurrentlyFinalizing("warm_kilns"));
  // The research takes 30 seconds. The margin of 10 allows for time that passes during the test.
  EXPECT_GT(research().GetNodeLevelTimeRemaining("warm_kilns", 1), 20);
  EXPECT_EQ(research().GetNodeLevelTimeRemaining("warm_kilns", 2), -1);
  // The client sends this request whatever time remains, so the refusal comes from the backend.
  EXPECT_NE(FinalizeResearch(), "") << "research must not be put to use before its 30 seconds are over";
  EXPECT_TRUE(research().HasAnyFinalizing()) << "a refusal must not stop the running research";

  Wait(31);
  EXPECT_TRUE(research().HasResearchReady());
  EXPECT_TRUE(research().IsNodeLevelFinalizable("warm_kilns", 1));
  std::string error;
  research().RushComplete("lore_shore", "warm_kilns", [&](const std::string& why) { error = why; });
  // Known without waiting, since finished research is rejected before a request is sent.
  EXPECT_EQ(error, "alreadyDone");
  error = "nothing";
  // Both calls are made while the timer still exists, so two requests go out. The second is
  // answered after the first has cleared the timer, and must succeed all the same.
  research().FinalizeSelectedNode({});  // an earlier tap on the hall, which is still unanswered
  research().FinalizeSelectedNode([&](const std::string& why, const SkillTreesDB*) { error = why; });
  ASSERT_TRUE(Until([&] { return error != "nothing"; }));
  EXPECT_EQ(error, "");
  EXPECT_FALSE(research().HasAnyFinalizing());
  EXPECT_TRUE(trees().GetNodeLevelDetails("warm_kilns", 1)->active);
  research().FinalizeSelectedNode([&](const std::string& why, const SkillTreesDB*) { error = why; });
  // The timer is gone now, so the answer comes at once and no request is sent.
  EXPECT_EQ(error, "NothingFinalizing");
}

TEST_F(ResearchTest, ItemsAndPremiumCurrencyShortenResearch) {
  ASSERT_EQ(Begin("lore_ford", "dry_boots", 1), "");  // takes three minutes
  const auto provider = std::make_shared<TechTreeISDP>(
      trees().GetNodeDetails("dry_boots"), TechTreeISDP::OnSelectedCallback(), TechTreeISDP::OnFinishNowDel());
  const auto isIncluded = [&](const char* item) {
    return provider->ShouldIncludeItem(*WorldRulesFacade::Instance().GetConsumableConfigData(item));
  };
  EXPECT_TRUE(isIncluded("tech_speedup_5m"));
  EXPECT_FALSE(isIncluded("craft_speedup_5m"));
  EXPECT_EQ(Request([&](const auto& callback) {
              research().ReduceFinalizeDurationWithItem("dry_boots", "tech_speedup_5m", /*needsBuy=*/false, callback);
            }),
            "");
  // The item covers the whole three minutes, but the research stays current with no time left and
  // still has to be activated.
  EXPECT_TRUE(research().HasResearchReady());
  ASSERT_EQ(FinalizeResearch(), "");

  ASSERT_EQ(Begin("lore_shore", "warm_kilns", 1), "");
  std::string error = "nothing";
  // Request does not fit here, because this callback receives the error alone and no trees.
  research().RushComplete("lore_shore", "warm_kilns", [&](const std::string& why) { error = why; });
  // An error text would keep this waiting until it fails, so passing it means success.
  ASSERT_TRUE(Until([&] { return error.empty(); }));
  EXPECT_FALSE(research().HasAnyFinalizing());
  EXPECT_TRUE(trees().GetNodeLevelDetails("warm_kilns", 1)->active);
}

TEST_F(ResearchTest, LightRunsOverHallEachTimeResearchBegins) {
  using engine::SceneObject;
  SceneObject* hall = SceneObject::Create("Hall");
  SceneObject* effects = SceneObject::Create("Effects", hall);
  SceneObject& light = *SceneObject::Create("Light", effects);
  light.Add<CS_TechTreePulse>();
  // Hidden at first, so the light can become visible only if the start of research turns its
  // parent on.
  effects->SetActive(false);
  hall->Add<TechTreeBuilding>()->ResearchActiveFX = effects;

  ASSERT_EQ(Begin("lore_shore", "warm_kilns", 1), "");
  EXPECT_TRUE(light.IsActiveInHierarchy());
  // Looks at the light's own switch, not at its parents: the light has to turn itself off while
  // the research continues.
  EXPECT_TRUE(Until([&] { return !light.IsActive(); })) << "the light must go out after its run";
  Wait(31);
  ASSERT_EQ(FinalizeResearch(), "");
  EXPECT_FALSE(light.IsActiveInHierarchy());
  ASSERT_EQ(Begin("lore_ford", "dry_boots", 1), "");
  // The light had turned itself off after the first run, so showing its parent again would not be
  // enough to pass.
  EXPECT_TRUE(light.IsActiveInHierarchy());
}

TEST_F(ResearchTest, TreeShowsNodesOnGridWithTheirStates) {
  auto* ui = engine::SceneObject::Create("Tree")->Add<TechTreeUI>();
  const auto& nodes = ui->BuildNodeTreeZentroByTreeId("lore_shore");
  ui->LinkDependencies();
  // Takes only ids that are in the tree, because the search result is dereferenced directly.
  const auto at = [&](std::string_view id) -> TechTreeNode& {
    return **std::ranges::find(nodes, id, [](const auto& node) -> std::string_view { return node->id; });
  };
  EXPECT_EQ(nodes.size(), 8u);
  EXPECT_EQ(nodes.front()->id, "tight_weave") << "nodes of the highest row must come first";
  EXPECT_EQ(at("warm_kilns").RenderPosition, engine::Vector3(25, -7.5f, 0));
  EXPECT_EQ(at("hard_bargains").RenderPosition, engine::Vector3(125, -7.5f, 0));
  // The links form a diamond: "warm_kilns" leads to two nodes, and both of them lead to
  // "hard_bargains". Parents and Nodes hold the two directions of the same links.
  EXPECT_THAT(at("hard_bargains").Parents, ElementsAre(&at("tight_weave"), &at("quick_mallets")));
  EXPECT_THAT(at("warm_kilns").Nodes, ElementsAre(&at("tight_weave"), &at("quick_mallets")));
  EXPECT_EQ(at("second_shift").Parents.size(), 1u) << "requirements of higher levels must not become links";

  // Refreshes the node before reading it, so each check sees the state that follows from the
  // research at that moment.
  const auto state = [&](std::string_view id) {
    TechTreeUI::RefreshNodeStateZentro(at(id));
    return at(id).State;
  };
  EXPECT_EQ(state("warm_kilns"), TechState::Unlocked);
  EXPECT_EQ(state("tight_weave"), TechState::Locked);
  ASSERT_EQ(Begin("lore_shore", "warm_kilns", 1), "");
  EXPECT_EQ(state("warm_kilns"), TechState::Finalizing);
  Wait(31);
  EXPECT_EQ(state("warm_kilns"), TechState::Finalizable);
  ASSERT_EQ(FinalizeResearch(), "");
  EXPECT_EQ(state("warm_kilns"), TechState::Researched);
  EXPECT_EQ(at("warm_kilns").Rank, 1);
  // Its parent "warm_kilns" now has a rank, which lifts the lock seen above.
  EXPECT_EQ(state("tight_weave"), TechState::Unlocked);
}

TEST(TechTreeNodeTest, ResearchUnlocksDependentNodes) {
  TechTreeNode fire, kiln;
  fire.Nodes = {&kiln};
  fire.Unlock();
  fire.Research();
  EXPECT_EQ(kiln.State, TechState::Unlocked);
  // Researching again raises the rank from 1 to 2.
  fire.Research();
  EXPECT_EQ(fire.Rank, 2);
  // Locking a node must also lock the nodes that depend on it.
  fire.Lock();
  EXPECT_EQ(kiln.State, TechState::Locked);
}

}  // namespace
