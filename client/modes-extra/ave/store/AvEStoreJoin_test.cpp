/*
 * Runs the store against prepared backend replies to check how it joins squads, starts runs and
 * keeps the decks of a run apart from the normal ones. The fixture logs a player in, joins an
 * alliance and waits until the manager knows the run, so each test begins with that data loaded.
 * Tests then dispatch the actions that the screens would send, let the world run until the answers
 * are in, and look at the store's state, the number of requests and the count of join events. The
 * store outlives a single test, which is why the fixture clears its map at the end.
 */
#include <gmock/gmock.h>

#include "client/army/select/ArmySelectUtils.h"
#include "client/combat/session/CombatManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEArmyDataProviders.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerTest.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/world/data/WorldActions.h"

namespace {

using Hux::JSON;
using Hux::Zentro::AlliancesManager;
using Hux::Zentro::CreateManager;
using ReactiveViewLayer::Dispatcher;
using testing::ElementsAre;

// The player's alliance has a run with two squads of two. The first one is full, the second has a free slot.
struct AvEStoreJoinTest : PlayerTest {
  // The managers are listed here because the configuration has to be complete before SetUp logs
  // in.
  AvEStoreJoinTest() {
    config.GameComponents.push_back(CreateManager<AlliancesManager>);
    config.GameComponents.push_back(CreateManager<CombatManager>);
    config.GameComponents.push_back(CreateManager<AvEManager>);
    Dispatcher::RegisterHandler(this, &AvEStoreJoinTest::OnJoined);
  }
  ~AvEStoreJoinTest() override {
    // Takes the map out of the shared store, so the next test does not start with it.
    Dispatcher::Dispatch(AvE::SetInstanceData());
    // The dispatcher would otherwise keep a handler that points to a destroyed fixture.
    Dispatcher::UnregisterHandler(this, &AvEStoreJoinTest::OnJoined);
  }
  void SetUp() override {
    AvEStore::EnsureInstance();
    Login();
    // The replies are prepared before the requests that need them. None of the three participants
    // is the local player, who therefore enters the run as an outsider.
    Reply("/ave/fetch/", JSON::Parse(R"([{"aveId": "raid", "aveConfigId": "calm", "endTS": 2000000000,
        "instanceIds": ["boat", "raft"], "participants": {"1": {"uid": 1, "instanceId": "boat"},
        "2": {"uid": 2, "instanceId": "boat"}, "3": {"uid": 3, "instanceId": "raft"}}}])"));
    Reply("/alliances/join", JSON::Parse(R"({"alliance": {"uid": "20000000001", "tag": "REED"}, "members": []})"));
    AlliancesManager::Instance()->JoinAlliance(20'000'000'001, [](const std::string&, const auto&) {});
    ASSERT_TRUE(Until(world, [] { return Of<AvEManager>().GetAvEData("raid") != nullptr; }));
  }
  void OnJoined(const AvE::InstanceJoined&) { ++joined; }
  bool AwaitAnswers() {  // waits for the replies to all requests sent so far
    bool isAnswered = false;
    // The callback ignores its arguments, so an error ends the wait just as a map does.
    Of<AvEManager>().FetchInstance("raft", [&](const std::string&, const auto&) { isAnswered = true; });
    return Until(world, [&] { return isAnswered; });
  }

  static const AvEState& State() { return *AvEStore::Instance().GetState(); }
  // Opens a squad's map in two steps. The transition works out the preview flags and the commander
  // selection from the run, and then the map itself arrives, without which VerifyCanJoin refuses.
  static void LookAt(const std::string& squad, const std::string& participants = "{}") {
    const auto map = std::make_shared<AvE::InstanceData>(engine::ReadRecord<AvE::InstanceData>(JSON::Parse(
        R"({"_id": ")" + squad + R"(", "aveId": "raid", "aveConfigId": "calm", "endTS": 2000000000, "mapWidth": 4,
            "mapHeight": 4, "participants": )" +
        participants + "}")));
    Dispatcher::Dispatch(AvE::TransitionToAvE{"raid", squad});
    Dispatcher::Dispatch(AvE::SetInstanceData{map});
  }

  // The three difficulties have the indices 0, 1 and 2, and the middle one is disabled, so a
  // search for the next or previous one has something to skip. With maxCommanders at 1, one
  // commander at most is preselected.
  const DataForTest rows{{"ave.json", R"({"pointsPerHeal": 1, "aveTypes": {"default": {"difficultyLevels": [
                          {"aveId": "calm", "instanceCount": 2, "participantCount": 2, "maxCommanders": 1},
                          {"aveId": "storm", "disabled": true}, {"aveId": "flood"}]}}})"},
                         {"Unlocks.json", R"({
                          "AvE": {"id": "AvE", "RequiredBuildingType": ["Pier"], "RequiredBuildingLevel": [1]}})"},
                         {"global_values.json", R"({"ArmyPower_PowerMultStrongest": [1, 1, 1, 1, 1, 1, 1, 1]})"},
                         {"UnitConfigs.json", R"({"bow": {"id": "bow"}, "spear": {"id": "spear"}})"}};
  int joined = 0;
};

TEST_F(AvEStoreJoinTest, RefusedPlayerStaysInPreview) {
  const char* path = "/ave/join/raid/raft";
  LookAt("raft");
  // Names a commander outright, so that the join does not depend on the preselection.
  Dispatcher::Dispatch(AvE::ConfirmCommanderSelection{{"scout"}});
  ReplyWithError(path, "^Not now.");
  Dispatcher::Dispatch(AvE::JoinCurrentInstance());
  // Sent while the first request is still open, so IsJoiningInstance must stop it.
  Dispatcher::Dispatch(AvE::JoinCurrentInstance());
  EXPECT_TRUE(Until(world, [] { return !State().IsJoiningInstance; }));
  EXPECT_TRUE(State().IsPreviewingInstance);
  EXPECT_EQ(joined, 0);
  // From here on the same path succeeds, which shows that a refusal does not block a later
  // attempt.
  Reply(path, {});
  Dispatcher::Dispatch(AvE::JoinCurrentInstance());
  EXPECT_TRUE(Until(world, [&] { return joined == 1; }));
  EXPECT_FALSE(State().IsPreviewingInstance);
  // One call was refused and one succeeded. A request from the second tap would make it three.
  EXPECT_EQ(Calls(path).size(), 2u) << "a second tap must not send another join request";

  LookAt("boat");
  EXPECT_FALSE(State().IsPreviewingInstance) << "a full squad must not be open for joining";
  // The selection is not what stops this join: the squad already has two of two participants.
  Dispatcher::Dispatch(AvE::JoinCurrentInstance());
  EXPECT_FALSE(State().IsJoiningInstance);
}

TEST_F(AvEStoreJoinTest, PlayerCanJoinInTheNextSession) {
  LookAt("raft");
  Dispatcher::Dispatch(AvE::ConfirmCommanderSelection{{"scout"}});
  Dispatcher::Dispatch(AvE::JoinCurrentInstance());
  // The flag is up as soon as the action is handled, before any answer.
  ASSERT_TRUE(State().IsJoiningInstance);
  // The answer to the open request is not awaited here. If the flag survived the change of
  // context, later joins would be refused.
  Dispatcher::Dispatch(ContinentContextChanged());
  EXPECT_FALSE(State().IsJoiningInstance);
}

TEST_F(AvEStoreJoinTest, SecondTapDoesNotStartAnotherRun) {
  const char* path = "/ave/start/calm";
  // The second action arrives while pendingJoin is still empty of ids. Waiting for the answers
  // then lets the callback clear it.
  const auto tapTwice = [this] {
    Dispatcher::Dispatch(AvE::TryToStartAvE{"calm"});
    Dispatcher::Dispatch(AvE::TryToStartAvE{"calm"});
    return AwaitAnswers();
  };
  ReplyWithError(path, "^Not now.");
  EXPECT_TRUE(tapTwice());
  EXPECT_EQ(Calls(path).size(), 1u);
  EXPECT_TRUE(tapTwice());
  EXPECT_EQ(Calls(path).size(), 2u) << "the player must be able to try again after a refusal";
}

TEST_F(AvEStoreJoinTest, NewRunDoesNotTakeThePlayerOutOfABattle) {
  using ReactiveViewLayer::ViewStateTracker;
  // Counts the transitions that the store asks for, without looking at the map that follows.
  struct Ear {
    int entered = 0;
    void On(const AvE::TransitionToAvE&) { ++entered; }
  } ear;
  Dispatcher::RegisterHandler(&ear, &Ear::On);
  auto& views = *engine::SceneObject::Create("Views")->Add<ViewStateTracker>();
  // This run is already known from SetUp, so the store can go on to the map as soon as the start
  // is answered.
  Reply("/ave/start/calm", JSON::Parse(R"({"aveId": "raid", "instanceId": "raft"})"));
  // The count adds up over both rounds. It stays 0 in the battle and reaches 1 in the world, so
  // the join dropped in the first round must not be made up for in the second.
  for (const auto& [mode, entered] :
       {std::pair(ViewStateTracker::GameMode::Combat, 0), std::pair(ViewStateTracker::GameMode::World, 1)}) {
    views.Push(mode);
    Dispatcher::Dispatch(AvE::TryToStartAvE{"calm"});
    EXPECT_TRUE(AwaitAnswers());
    EXPECT_EQ(ear.entered, entered);
  }
  // The listener is a local variable and must be taken off before it goes out of scope.
  Dispatcher::UnregisterHandler(&ear, &Ear::On);
}

TEST_F(AvEStoreJoinTest, MapOfEndedRunIsNoPreview) {
  LookAt("raft");
  ASSERT_TRUE(State().IsPreviewingInstance);
  // A copy, so the map held by the store is not changed behind its back. Its new run id is one
  // that the manager has no data for.
  const auto old = std::make_shared<AvE::InstanceData>(*State().InstanceData);
  old->_id = "wreck";
  old->aveId = "over";
  Dispatcher::Dispatch(AvE::SetInstanceData{old});
  EXPECT_FALSE(State().IsPreviewingInstance);
}

TEST_F(AvEStoreJoinTest, SquadsFillInOrder) {
  // Also a copy, since participants are added to it below.
  AvE::AvEData run = *Of<AvEManager>().GetAvEData("raid");
  EXPECT_EQ(AvEUtils::GetFirstOpenInstanceId(run), "raft");
  EXPECT_FALSE(AvEUtils::IsFull(run));
  // This fills the last of the four slots: two in each of two squads.
  run.participants[4].instanceId = "raft";
  EXPECT_TRUE(AvEUtils::IsFull(run));
  // Without a difficulty the number of slots is unknown, and the run must count as full.
  run.aveConfigId = "unknown";
  EXPECT_TRUE(AvEUtils::IsFull(run));
  // From index 0 the disabled entry 1 is skipped, which gives 2, and the way back from 2 gives 0.
  // Before index 0 there is nothing, hence -1.
  EXPECT_EQ(AvEUtils::GetNextEnabledDifficultyIndex("default", 0), 2);
  EXPECT_EQ(AvEUtils::GetPrevEnabledDifficultyIndex("default", 2), 0);
  EXPECT_EQ(AvEUtils::GetPrevEnabledDifficultyIndex("default", 0), -1);
}

// In a run, commanders have their own health and decks. If the backend refuses a change, the map is fetched again.
TEST_F(AvEStoreJoinTest, RunsHaveSeparateDecks) {
  // The local player has the uid 7 and is now a participant with a level and a health value that
  // apply to this run. No deck is given, so the first check expects the same cards as in the
  // normal deck.
  LookAt("raft", R"({"7": {"uid": 7, "unlocks": {"spear": 5}, "commanders": {"scout": {"commanderHealth": 0.25}}}})");
  // Looks the participant up on each call, because the data may have been replaced since the last
  // one.
  const auto deck = [] { return AvEUtils::GetDeck(*AvEUtils::GetActiveParticipant(), "scout"); };
  EXPECT_THAT(deck(), ElementsAre("bow", "bow"));
  ReplyWithError("/ave/replaceDeckSlot/", "^Not now.");
  Dispatcher::Dispatch(AvE::ReplaceDeckSlot{"scout", 1, "spear"});
  Dispatcher::Dispatch(AvE::ReplaceDeckSlot{"scout", 2, "spear"});  // there is no such slot
  // Checked before the reply arrives: the change to slot 1 shows at once, and the one to slot 2
  // has no effect on a deck of two.
  EXPECT_THAT(deck(), ElementsAre("bow", "spear"));
  EXPECT_THAT(*LocalPlayerUtils::GetDeck("scout", "0"), ElementsAre("bow", "bow"));
  // The refusal must lead to a new fetch, which replaces the change made in advance.
  EXPECT_TRUE(Until(world, [&] { return Calls("/ave/fetchInstance/").size() > 0; }));

  ArmySelect::TargetInfo target;
  target.type = ArmySelect::TargetType::AvE;
  EXPECT_EQ(ArmySelectUtils::GetUnitBaseLevel(target, "spear"), 5);
  EXPECT_EQ(PlayerAvEArmyDataProvider("scout").GetUnitLevel("spear", target).level, 5);
  const auto sorted = ArmySelectUtils::SortAndRecommendCommanders(nullptr, LocalPlayerUtils::GetCommanders(), target);
  ASSERT_EQ(sorted.size(), 1u);
  // 0.25 has an exact binary form, so comparing for equality works here.
  EXPECT_EQ(sorted[0].health, 0.25f);
  EXPECT_TRUE(sorted[0].isAvailable);
}

}  // namespace
