/*
 * Tests the managers for leaderboards, stats and objectives with prepared replies in place of a
 * real backend. The fixture supplies the login data, and the tests log in, call a manager and
 * compare either its answers or the requests that it sent. Replies must be set before the call
 * that needs them, and answers come later, so the tests wait with Until. The login data must be
 * complete before Login, because the managers read it while they connect.
 */
#include "client/core/data/Dot.h"
#include "client/sdk/events/LeaderboardManager.h"
#include "client/sdk/events/LeaderboardS3Manager.h"
#include "client/sdk/events/ObjectivesManager.h"
#include "client/sdk/events/StatsManager.h"
#include "client/sdk/hub/FixedRepliesTest.h"

namespace Hux::Zentro {
namespace {

using testing::ElementsAre;

// Player 7 has 1500 points. The last of the three leaderboards is invalid.
struct LeaderboardsTest : FixedRepliesTest {
  LeaderboardsTest() {
    config.GameComponents = {CreateManager<StatsManager>, CreateManager<LeaderboardS3Manager>,
                             CreateManager<LeaderboardManager>, CreateManager<ObjectivesManager>};
    // The board "odd" lacks an instance id, a category and a stat, so just two boards are
    // expected. Objective "b" has no target, which makes it invalid. The limit of one chunk lets a
    // second file evict the first.
    loginData = JSON::Parse(R"({
      "gamestats": {"setData": {"pcs": {"sid": "pcs"}}, "userstats": {"pcs": 1500}},
      "sobjs": {"a": {"_id": "a", "category": "wood", "current": 3, "target": 5}, "b": {"_id": "b", "type": "xp"}},
      "leaderboardS3": {"check": "1", "refresh": 2000000000, "leaderboardS3": {"maxChunksCached": 1, "leaderboards": [
        {"_id": "all", "instanceId": "all", "category": "UserStats", "stat": "pcs", "grouping": "Global",
         "timeframe": "weekly"},
        {"_id": "near", "instanceId": "near", "category": "UserStats", "stat": "pcs", "grouping": "Continent",
         "timeframe": "AllTime"},
        {"_id": "odd", "grouping": "Global"}]}}})");
  }

  void LoginWithFilesAt(const std::string& bucket) {
    Json data = Dot::Find("leaderboardS3.leaderboardS3", loginData);
    // Must happen before Login. It reaches the manager only because `data` shares its table with
    // `loginData`.
    data.Set("s3Bucket", bucket);
    Login();
    boards = Hub::Instance()->GetManager<LeaderboardS3Manager>();
  }
  // Publishes a file with the ranks from `first` on. Rows are pairs of user id and score; the player's id is 7.
  void Publish(const std::string& path, const std::string& file, int first,
               const std::vector<std::pair<int, int>>& rows) {
    Json ranks = Json::List();
    for (const auto& [uid, score] : rows) {
      // The size is read before the row is appended: with `first` = 1, the rows get the ranks 1,
      // 2, 3 and so on.
      ranks.Append(Json::Table({{"u", uid}, {"s", score}, {"r", first + static_cast<int>(ranks.Size())}, {"n", "N"}}));
    }
    const int last = first + static_cast<int>(rows.size()) - 1;
    // `rows` must not be empty and must be sorted by falling score, because the first row gives
    // the highest score and the last row the lowest.
    ReplyText("/files/" + file, Json::Table({{"_ts", Time::Now()},
                                             {"minRank", first},
                                             {"maxRank", last},
                                             {"minScore", rows.back().second},
                                             {"maxScore", rows.front().second},
                                             {"ranks", ranks}})
                                    .ToText());
    // Loading takes two requests: this one gives the name of the file, and the one above gives its
    // content.
    Reply("/leaderboardss3/file-for-" + path, Json::Table({{"file", file}}));
  }
  // Returns the rows as "1:20=2000" (rank 1, user 20, 2000 points), or the error.
  std::vector<std::string> Page(const char* board, int startRank, int count) {
    // An empty page is a valid answer, so waiting needs a text that no answer contains.
    std::vector<std::string> page = {"no answer"};
    boards->GetLeaderboardInstance(board)->GetPage(
        startRank, count, /*isGlobal=*/true, [&](const std::string& error, const auto& rows) {
          page.clear();
          if (!error.empty()) page.push_back(error);
          for (const LeaderboardS3Entry& row : rows) {
            page.push_back(fmt::format("{}:{}={}", row.rank, row.uid.Value(), row.score));
          }
        });
    Until(world, [&] { return page != std::vector<std::string>{"no answer"}; });
    return page;
  }
  // Makes file names unique, because downloads are cached across runs.
  const std::string run = std::to_string(std::chrono::system_clock::now().time_since_epoch().count());
  LeaderboardS3Manager* boards = nullptr;
};

TEST_F(LeaderboardsTest, RanksPlayerByCurrentScoreInCachedPages) {
  LoginWithFilesAt(config.ApiEndpoint + "/files");
  ASSERT_EQ(boards->Leaderboards().size(), 2u);
  // The file still has the player fourth with 1200 points. The current 1500 lies between 1800 and
  // 1400, so the page must show the player third and move user 22 to rank 4.
  Publish("rank/all/1", run + "a", 1, {{20, 2000}, {21, 1800}, {22, 1400}, {7, 1200}, {23, 1000}});
  // The second round must be answered from the cache.
  for (int attempt = 0; attempt < 2; ++attempt) {
    EXPECT_THAT(Page("all_Global_Weekly", 1, 9),
                ElementsAre("1:20=2000", "2:21=1800", "3:7=1500", "4:22=1400", "5:23=1000"));
  }
  EXPECT_EQ(Calls("/leaderboardss3/file-for-rank/all/1").size(), 1u) << "a page just fetched must not be fetched again";

  // A page without the player. Loading it evicts the first file, because only one is cached.
  Publish("rank/near/1", run + "b", 1, {{30, 1900}, {31, 1600}});
  // The player is not in this file, and 1500 points are fewer than its lowest score of 1600, so no
  // row is added.
  EXPECT_THAT(Page("near_Continent_AllTime", 1, 9), ElementsAre("1:30=1900", "2:31=1600"));
  EXPECT_EQ(boards->GetLeaderboardInstance("all_Global_Weekly")->ChunkCount(), 0u);
  // A reply without "file" means that there is no ranking. The page must then be empty, without an
  // error.
  Reply("/leaderboardss3/file-for-rank/all/1", Json::Table());
  EXPECT_THAT(Page("all_Global_Weekly", 1, 9), ElementsAre()) << "a board without ranks must have an empty page";
}

TEST_F(LeaderboardsTest, RejectsFilesFromInsecureHosts) {
  // Searches from the end, because the scheme contains a colon too. The result includes the colon.
  const std::string port = config.ApiEndpoint.substr(config.ApiEndpoint.rfind(':'));
  LoginWithFilesAt("http://localhost" + port + "/files");  // the file is there, but at another host than the backend
  Publish("rank/all/1", run + "a", 1, {{20, 2000}});
  // The host name differs from the endpoint and the scheme is not HTTPS, so UrlOf returns an empty
  // address.
  EXPECT_THAT(Page("all_Global_Weekly", 1, 9), ElementsAre("failedToParse"));
}

TEST_F(LeaderboardsTest, KeepsAllianceStatsApartFromPlayerStats) {
  Login();
  auto& stats = *Hub::Instance()->GetManager<StatsManager>();
  const Json news = JSON::Parse(R"({"result": {"pcs": 9}})");
  // The channel is a valid id other than the player's 7, so the player's 1500 points must stay.
  stats.AsyncOnChannel("20000000001", "stats-updated", news);
  EXPECT_EQ(stats.GetIntValue("pcs"), 1500);
  stats.AsyncOnChannel("7", "stats-updated", news);
  EXPECT_EQ(stats.GetIntValue("pcs"), 9);
}

TEST_F(LeaderboardsTest, ScoresAreReportedToNumberedBoards) {
  Login();
  // The empty second argument must be left out of the request, which the check for "context"
  // confirms.
  Hub::Instance()->GetManager<LeaderboardManager>()->ReportScore(12, "", LeaderboardManager::UpdateType::Inc, 5, {});
  Json requestBody;
  // The request may go out some time after ReportScore returns, so the calls are searched
  // repeatedly until its body is found.
  ASSERT_TRUE(Until(world, [&] {
    for (const Call& call : TakeCalls()) {
      if (call.path == "/leaderboards/12") requestBody = call.body;
    }
    return !requestBody.IsNull();
  }));
  EXPECT_EQ(requestBody["update"].Text(), "inc");
  EXPECT_EQ(requestBody["score"].Integer(), 5);
  EXPECT_FALSE(requestBody.Has("context"));
}

TEST_F(LeaderboardsTest, LastReportPerObjectiveCategoryCounts) {
  Login();
  auto& objectives = *Hub::Instance()->GetManager<ObjectivesManager>();
  ASSERT_EQ(objectives.GetObjectives().size(), 2u);
  ObjectiveItem wood = objectives.GetObjectives().front();
  // 3 + 9 would be 12, but progress stops at the target of 5. `wood` is a copy, so the manager's
  // own list does not change.
  wood.IncrementProgress(9);
  EXPECT_TRUE(wood.IsComplete() && wood.Current == 5);
  EXPECT_FALSE(objectives.GetObjectives().back().IsValid()) << "an objective without a target must be invalid";

  bool isAnswered = false;
  // The manager holds two objectives at this point. An empty list in the callback shows that a
  // failed report drops them and still answers.
  ReplyWithError("/objectives/report", "no");
  // The second "wood" report replaces the first, and "ore" is dropped because its increment is 0.
  objectives.Report({{"wood", "a", 1}, {"wood", "c", 2}, {"ore", "d", 0}},
                    [&](const auto& left) { isAnswered = left.empty(); });
  EXPECT_TRUE(Until(world, [&] { return isAnswered; }));
  for (const Call& call : TakeCalls()) {
    if (call.path == "/objectives/report") {
      EXPECT_EQ(call.body["updates"], JSON::Parse(R"({"wood": {"_id": "c", "n": 2}})"));
    }
  }
}

}  // namespace
}  // namespace Hux::Zentro
