/*
 * Tests of the manager against prepared replies, one per route. Reply sets what a route answers,
 * Ask runs one operation and advances frames until its callback has come, and TakeCalls shows what
 * was sent. The fixture logs in and ticks the manager once beforehand, since queries fail until
 * the manager has its service. Its event handlers record announcements, so that a test can tell an
 * announced change from a silent one.
 */
#include "client/modes-extra/vivu/FrayManager.h"

#include <gmock/gmock.h>

#include "client/kernel/ApparatusForTest.h"
#include "client/kernel/CogManager.h"
#include "client/sdk/hub/FixedRepliesTest.h"

namespace {

using engine::Json;
using Hux::JSON;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using Vivu::FrayManager;

struct FrayManagerTest : Hux::Zentro::FixedRepliesTest, WylCommon::ApparatusForTest {
  FrayManagerTest() {
    Login();
    // A tick of zero seconds creates the service but uses up none of the login delay, so no
    // periodic request disturbs the tests.
    frays.Cog_UpdateTickMain(cogs, 0);
    frays.onSummaryListChanged += [this](const auto&) { ++listChanges; };
    frays.onFrayLobbyChanged += [this](const std::string& id) { changedLobbies.push_back(id); };
  }

  // The payload is JSON text inside a JSON string, so it can be malformed while the envelope stays
  // readable. The error key is absent unless there is a message.
  static Json Envelope(const std::string& payload, const std::string& errorMessage = "") {
    Json result = Json::Table({{"queryHeader", "{}"}, {"whistlestop", "{}"}, {"replyPayload", payload}});
    if (!errorMessage.empty()) result.Set("errFrayReply", errorMessage);
    return result;
  }
  // Runs the operation, and returns whether it succeeded.
  bool Ask(const std::function<void(FrayManager::OnQueryComplete)>& operation) {
    std::vector<bool> answers;
    operation([&](bool hasSucceeded) { answers.push_back(hasSucceeded); });
    EXPECT_TRUE(Until(world, [&] { return !answers.empty(); }));
    // Gives a second callback time to arrive before the answers are counted.
    world.RunFrames(3);
    EXPECT_THAT(answers, SizeIs(1)) << "a query must be answered exactly once";
    return answers.front();
  }
  bool FetchList() {
    return Ask([&](auto done) { frays.RequestUpdatedFrayList(done); });
  }
  // The default version is the one the manager stores; another value tests the format check.
  bool FetchLobby(const std::string& id, int created, int version = 15) {
    Reply("/fray_routes/fray_lobby_getInfo",
          Envelope(fmt::format(R"({{"lobbyInfo": {{"verLobby": {}, "uuidFrayId": "{}", "tymCreatedEpochSecs": {}}}}})",
                               version, id, created)));
    return Ask([&](auto done) { frays.FetchLobby(id, done); });
  }
  std::vector<std::string> Listed() const {
    std::vector<std::string> ids;
    for (const auto& entry : frays.browseListData.listSummaryItems) ids.push_back(entry.serverSummary.uuidFrayId);
    return ids;
  }
  // Sorted by id, as the map is, and not by arrival.
  std::vector<std::string> Known() const {
    std::vector<std::string> ids;
    for (const auto& [id, lobby] : frays.mapFrayLobby) ids.push_back(id);
    return ids;
  }

  WylCommon::CogManager cogs{*this};
  FrayManager frays;
  int listChanges = 0;
  std::vector<std::string> changedLobbies;
};

TEST_F(FrayManagerTest, ListIsReplacedByReadableEntries) {
  const std::string route = "/fray_routes/fray_fetchList";
  // Row "b" has no version and is accepted through the default. Row "old" is dropped, which shows
  // that its key is read despite the capital letter.
  Reply(route, Envelope(R"({"listFraySummary": [{"uuidFrayId": "b"}, {"uuidFrayId": "old", "VerSummary": 5},
                           {"uuidFrayId": "a", "verSummary": 6, "frayLifecycle": "FRAYLIFE_Mayhem", "uidSponsor": 12}]})"));
  EXPECT_TRUE(FetchList());
  EXPECT_THAT(Listed(), ElementsAre("b", "a"));
  // Without a sponsor name the entry shows the uid.
  EXPECT_EQ(frays.browseListData.GetSummaryItem("a")->strSponsorNameAndAlliance, "12");
  EXPECT_EQ(listChanges, 1);

  // In turn: cut-off JSON, an array in place of an object, a good payload with an error message,
  // and an envelope without fields.
  for (const Json& broken : {Envelope("{"), Envelope("[]"), Envelope("{}", "closed"), Json::Table()}) {
    Reply(route, broken);
    EXPECT_FALSE(FetchList()) << broken.ToText();
  }
  EXPECT_THAT(Listed(), ElementsAre("b", "a")) << "a failed query must not change the list";
  Reply(route, Envelope(""));
  EXPECT_FALSE(FetchList());
  EXPECT_THAT(Listed(), IsEmpty());
  EXPECT_EQ(listChanges, 1);
}

TEST_F(FrayManagerTest, OnlyTheNewestFiveLobbiesAreKept) {
  int created = 10;
  // Creation times run from 11 to 15 in an order unlike that of the ids, so removal by age differs
  // from removal by id: "c" is the oldest, "a" the first in the map.
  for (const char* id : {"c", "a", "b", "d", "e"}) EXPECT_TRUE(FetchLobby(id, ++created));
  EXPECT_TRUE(FetchLobby("strange", 1, 8)) << "a lobby of an unknown version must still count as fetched";
  EXPECT_THAT(Known(), ElementsAre("a", "b", "c", "d", "e"));
  // The sixth lobby pushes out "c", created at 11. The lobby of version 8 had removed nothing and
  // is missing from the events too.
  EXPECT_TRUE(FetchLobby("f", 20));
  EXPECT_THAT(Known(), ElementsAre("a", "b", "d", "e", "f"));
  EXPECT_THAT(changedLobbies, ElementsAre("c", "a", "b", "d", "e", "f"));
}

TEST_F(FrayManagerTest, QueryContainsSenderAndArgumentsOnly) {
  // Discards the calls made so far, so that the first call below is the join query.
  TakeCalls();
  Reply("/fray_routes/fray_lobby_addFrayer", Envelope("", "the squad is full"));
  EXPECT_FALSE(Ask([&](auto done) { frays.JoinFray("a", 3, Vivu::SQUAD_Right_Westmarch, done); }));
  const Json query = JSON::Parse(TakeCalls().at(0).body["query"].Text());
  EXPECT_EQ(query["queryHeader"]["uidSender"].Integer(), uid);
  EXPECT_EQ(query["queryHeader"]["verApi"].Integer(), 20180103);
  EXPECT_EQ(query["queryHeader"]["uuidQueryId"].Text().size(), 36u);
  EXPECT_GT(query["whistlestop"]["tsQuerySentMillis"].Integer(), 0);
  EXPECT_EQ(query["squadDesired"].Text(), "SQUAD_Right_Westmarch");
  EXPECT_EQ(query["playerName"], Json("")) << "a query for another player must not carry this player's name";
  // The four fields of the join query plus queryHeader and whistlestop.
  EXPECT_EQ(query.Size(), 6u);
}

TEST_F(FrayManagerTest, FailedQueryIsNotRetriedAndKeepsTheSession) {
  TakeCalls();
  ReplyText("/fray_routes/fray_lobby_disband", "");
  EXPECT_FALSE(Ask([&](auto done) { frays.DisbandFray("a", done); }));
  EXPECT_THAT(TakeCalls(), SizeIs(1));
  EXPECT_TRUE(Hux::Zentro::Hub::Instance()->IsConnected());
  // Never ticked, so it has no service and Send refuses at once.
  FrayManager early;
  EXPECT_FALSE(Ask([&](auto done) { early.SponsorFray(done); })) << "a query without a connection must fail";
  // 20 s exceed the ping delay of 15, so this single call reaches Send.
  early.CheckPingJson(20);  // must work without a callback
}

TEST_F(FrayManagerTest, ListIsFetchedPeriodicallyOnlyIfEnabled) {
  const auto pass = [&](int seconds) {
    // Calls StandardUpdate directly and so bypasses the login delay.
    for (; seconds > 0; --seconds) frays.StandardUpdate(1);
    world.RunFrames(20);
  };
  TakeCalls();
  // These 120 s must not count towards the delay: after enabling, 59 s still leave 1 s on the
  // timer, and the 60th brings the request.
  pass(120);
  EXPECT_THAT(TakeCalls(), IsEmpty());
  frays.ENABLE_FRAYS = true;
  pass(59);
  EXPECT_THAT(TakeCalls(), IsEmpty());
  pass(1);
  EXPECT_TRUE(Until(world, [&] { return !Calls("/fray_routes/fray_fetchList").empty(); }));
}

}  // namespace
