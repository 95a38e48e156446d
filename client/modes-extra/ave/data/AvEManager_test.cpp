/*
 * Tests how the manager of the alliance's runs turns backend replies and pushed messages into
 * stored runs, maps, events and reward options. The fixture logs a player in with fixed replies
 * and writes the events it listens to into one list of short texts, so a test can check their
 * order. Tests that need the backend set a reply first, start the request and then let the world
 * run with Until. Tests of pushes hand the message straight to the manager and can check the
 * outcome on the next line, without running a frame.
 */
#include "client/modes-extra/ave/data/AvEManager.h"

#include <gmock/gmock.h>

#include "client/combat/session/CombatManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/social/AlliancesManager.h"

namespace {

using Hux::JSON;
using Hux::Time;
using Hux::Zentro::AlliancesManager;
using Hux::Zentro::CreateManager;
using testing::ElementsAre;
using testing::IsEmpty;

// The local player has uid 7, and belongs to the squad "boat" of the alliance's run "raid".
struct AvEManagerTest : Hux::Zentro::FixedRepliesTest {
  AvEManagerTest() {
    // AlliancesManager starts the fetches in the joining tests, and CombatManager announces the
    // battles in the reward test.
    config.GameComponents = {CreateManager<AlliancesManager>, CreateManager<CombatManager>, CreateManager<AvEManager>};
    Login();
    runs = Hux::Zentro::Hub::Find<AvEManager>();
    runs->OnAvECreated += [this](const AvEManager::Run& run) { heard.push_back("created " + run->aveId); };
    runs->OnAvEUpdated += [this](const AvEManager::Run& run) { heard.push_back("updated " + run->aveId); };
    runs->OnAvEResolved += [this](const AvEManager::Run& run) { heard.push_back("resolved " + run->aveId); };
    runs->OnInstanceUpdated += [this](const AvEManager::Instance& map) { heard.push_back("map " + map->_id); };
    runs->OnInstanceRemoved += [this](const std::string& id) { heard.push_back("no map " + id); };
  }

  // The text in `more` is spliced in front of "participants", so it must be empty or consist of
  // whole fields that each end with a comma, such as `"kb": 2, `.
  static std::string RunText(const std::string& more = "") {
    return R"({"aveId": "raid", "endTS": 2000000000, "instanceIds": ["boat", "raft"], )" + more +
           R"("participants": {"7": {"uid": 7, "instanceId": "boat", "commanders": ["ana"]}}})";
  }
  // The end time is deliberately lower than the 2000000000 of RunText, so a test can tell which of
  // the two the run ended up with.
  static constexpr const char* kBoat = R"({"_id": "boat", "aveId": "raid", "endTS": 1900000000, "mapWidth": 4,
    "mapHeight": 4, "nodes": [{"nodeId": 0, "pos": {"q": 1, "r": 1}}], "participants": {"7": {"uid": 7}}})";

  // Calls the manager's message handler directly, so no connection or reply takes part.
  void Push(const char* message, const std::string& payload) { runs->Async(message, JSON::Parse(payload)); }
  // The replies must be in place before JoinAlliance is called, because joining sets off the fetch
  // of the runs, and that leads to the fetch of the map. The map is the last link of this chain,
  // so waiting for it means that the run is known too.
  void JoinAlliance() {
    Reply("/ave/fetch/", JSON::Parse("[" + RunText() + "]"));
    Reply("/ave/fetchInstance/", JSON::Parse(kBoat));
    Reply("/alliances/join", JSON::Parse(R"({"alliance": {"uid": "20000000001", "tag": "REED"}, "members": []})"));
    AlliancesManager::Instance()->JoinAlliance(20'000'000'001, [](const std::string&, const auto&) {});
    ASSERT_TRUE(Until(world, [&] { return runs->GetInstanceData("boat") != nullptr; }));
  }
  // Returns the events heard so far and leaves the list empty, so the next check sees only what
  // came after.
  std::vector<std::string> TakeHeard() { return std::exchange(heard, {}); }

  AvEManager* runs = nullptr;
  std::vector<std::string> heard;
};

TEST_F(AvEManagerTest, JoiningAllianceFetchesRunsAndLeavingForgetsThem) {
  JoinAlliance();
  // A run that arrives by fetch is not announced as created or updated; only its map raises an
  // event.
  EXPECT_THAT(TakeHeard(), ElementsAre("map boat"));
  EXPECT_EQ(runs->GetAvEData("raid")->endTS, 1'900'000'000) << "the end time of the map must override the run's";
  // "ana" is listed under the participant 7 in RunText, while "bo" appears nowhere.
  EXPECT_TRUE(runs->IsCommanderInAnyAvE("ana"));
  EXPECT_FALSE(runs->IsCommanderInAnyAvE("bo"));
  Reply("/alliances/leave", JSON::Parse("{}"));
  AlliancesManager::Instance()->LeaveAlliance([](const std::string&, const auto&) {});
  // The data is dropped some frames after the call, once the reply to leaving has come in, hence
  // the wait.
  EXPECT_TRUE(Until(world, [&] { return runs->aves.empty(); }));
  EXPECT_EQ(runs->GetInstanceData("boat"), nullptr);
}

TEST_F(AvEManagerTest, BeingAcceptedIntoAllianceFetchesRuns) {
  Reply("/ave/fetch/", JSON::Parse("[" + RunText() + "]"));
  // Here the membership comes as a message to AlliancesManager, not as the reply to a request of
  // the player. It must lead to the same fetch of runs.
  AlliancesManager::Instance()->Async(
      "local-join", JSON::Parse(R"({"alliance": {"uid": "20000000001", "tag": "REED"}, "members": []})"));
  EXPECT_TRUE(Until(world, [&] { return runs->GetAvEData("raid") != nullptr; }));
}

TEST_F(AvEManagerTest, PushesReplaceKnownData) {
  Push("AvECreated", RunText());
  Push("InstanceUpdated", kBoat);
  // The pushes carry the same aveId, so each replaces the run before it and the list stays at one
  // entry.
  Push("AvEUpdated", RunText(R"("kb": 2, )"));
  Push("AvEResolved", RunText(R"("status": 2, )"));
  EXPECT_EQ(runs->aves.size(), 1u);
  // A resolved run stays in `aves`, where its results can still be read, but no longer counts as
  // active.
  EXPECT_THAT(runs->ActiveAvEs(), IsEmpty());
  Push("InstanceUpdated", R"({"_id": "boat", "aveId": "raid", "mapWidth": 99, "mapHeight": 4})");
  EXPECT_EQ(runs->GetInstanceData("boat")->mapWidth, 4) << "a map of impossible size must be ignored";
  Push("AvERemoved", R"({"aveId": "raid"})");
  // The list has one "map boat" although two maps were pushed, because the ignored one must not
  // raise an event either. Removing the run takes its map along, which is heard as "no map boat".
  EXPECT_THAT(TakeHeard(), ElementsAre("created raid", "map boat", "updated raid", "resolved raid", "no map boat"));
  EXPECT_THAT(runs->aves, IsEmpty());
}

TEST_F(AvEManagerTest, EndsExpiredRunOnce) {
  Push("AvECreated", RunText());
  // No map is pushed in this test, so the run keeps its own end time of 2000000000. At exactly
  // that time it is not yet over; at 2000000001 the manager asks the backend to end it.
  Time::SetNow(2'000'000'000);
  world.RunFrames(3);
  EXPECT_THAT(Calls("/ave/tryToEnd/"), IsEmpty());
  Time::SetNow(2'000'000'001);
  world.RunFrames(3);
  EXPECT_TRUE(Until(world, [&] { return Calls("/ave/tryToEnd/").size() == 1; }));
  // The condition stays true in these further frames, so they show that the request is not
  // repeated.
  world.RunFrames(30);
  EXPECT_EQ(Calls("/ave/tryToEnd/").size(), 1u);
}

TEST_F(AvEManagerTest, RefusedClaimCanBeRetried) {
  using Status = AvE::ParticipantResultsStatus;
  Push("AvEResolved", RunText(R"("status": 2, "results": [{"uid": 7, "status": 1}], )"));
  // The leading caret does not reach the caller: the callback gets "Not now." below.
  ReplyWithError("/ave/claimRewards/", "^Not now.");
  // An empty answer means success, so the start value must be some other text for the waits below
  // to notice a reply.
  std::string answer = "none";
  const auto onReply = [&](const std::string& error) { answer = error; };
  const auto status = [&] { return AvEUtils::GetLocalUserResults(*runs->GetAvEData("raid"))->status; };
  runs->ClaimRewards("raid", onReply);
  EXPECT_EQ(status(), Status::Claimed) << "a claim must show at once, so that a second tap does nothing";
  runs->ClaimRewards("raid", onReply);
  EXPECT_TRUE(Until(world, [&] { return answer != "none"; }));
  EXPECT_EQ(answer, "Not now.");
  // The refusal takes back the early Claimed status; otherwise the next claim would be skipped
  // like the second tap.
  EXPECT_EQ(status(), Status::Viewed);
  Reply("/ave/claimRewards/", {});
  runs->ClaimRewards("raid", onReply);
  EXPECT_TRUE(Until(world, [&] { return answer.empty(); }));
  EXPECT_EQ(status(), Status::Claimed);
  // Three calls to ClaimRewards make two requests, since the second call found the status already
  // at Claimed.
  EXPECT_EQ(Calls("/ave/claimRewards/").size(), 2u);
}

TEST_F(AvEManagerTest, FetchingMapAlwaysCallsBack) {
  std::vector<std::string> answers;
  const auto onMap = [&](const std::string& error, const AvEManager::Instance& map) {
    // Tells three outcomes apart: a map, an error, and neither of them. The last would show as
    // "nothing", which the final check does not accept for any reply.
    answers.push_back(map ? map->_id : error.empty() ? "nothing" : "error");
  };
  Push("AvECreated", RunText());
  for (const char* reply : {"null", "{}", R"({"mapWidth": "wide"})", kBoat}) {
    Reply("/ave/fetchInstance/", JSON::Parse(reply));
    runs->FetchInstance("boat", onMap);
    // The count is taken after FetchInstance returns, so the test expects the callback in a later
    // frame and not from inside the call.
    const std::size_t count = answers.size() + 1;
    EXPECT_TRUE(Until(world, [&] { return answers.size() == count; })) << reply;
  }
  EXPECT_THAT(answers, ElementsAre("error", "error", "error", "boat"));
}

// Rewards arrive when their battle's own data is already gone, so they are matched by the battle's id.
TEST_F(AvEManagerTest, OffersRewardsOfLastJoinedBattle) {
  // Raises the event of CombatManager by hand with a battle that has only its id, which is what
  // the rewards are matched by.
  const auto join = [&](const char* id) {
    auto battle = std::make_shared<CombatInstanceData>();
    battle->BattleKnobId = id;
    Hux::Zentro::Hub::Find<CombatManager>()->OnJoinedCombat(battle);
  };
  const auto options = [](const std::string& battle) {
    return R"({"instanceId": "boat", "combatId": ")" + battle + R"(", "rewardOptions": [{"id": "bow"}]})";
  };
  Push("CombatRewardOptions", options("first"));
  // No battle has been joined yet, so options for "first" are not offered.
  EXPECT_EQ(runs->ActiveCombatRewardOptions(), nullptr);
  join("first");
  Push("CombatRewardOptions", options("first"));
  ASSERT_NE(runs->ActiveCombatRewardOptions(), nullptr);
  join("second");
  // The options of "first" are still the last ones pushed, but the joined battle is now "second",
  // so they no longer match.
  EXPECT_EQ(runs->ActiveCombatRewardOptions(), nullptr);
}

}  // namespace
