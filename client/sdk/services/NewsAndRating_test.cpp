/*
 * Checks news and rating requests against fixed replies. News arrives with the login data or
 * through a direct request, and rating triggers are pushed by calling Async. Callbacks write into
 * local variables, which the tests compare once enough frames have run.
 */
#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/services/MOTDManager.h"
#include "client/sdk/services/RateMyAppManager.h"

namespace Hux::Zentro {
namespace {

using NewsAndRatingTest = FixedRepliesTest;

TEST_F(NewsAndRatingTest, NewsLastAsLongAsTheSession) {
  config.GameComponents = {CreateManager<MOTDManager>};
  loginData = JSON::Parse(R"({"motd": {"check": "1", "refresh": 2000000000, "motd": {"hash": "h1", "templates": [null,
    {"name": "a", "cdn": "https://cdn.test/", "params": {"art": "/fair.png", "own": "x.png", "own_s3": false}},
    {"name": "b", "params": {"art": "fair.png"}}]}}})");
  Login();
  const auto& news = *Hub::Instance()->GetManager<MOTDManager>();
  // The leading null isn't a table and is skipped, which leaves two pages.
  ASSERT_EQ(news.Templates().size(), 2u);
  // The CDN ends with a slash and the path begins with one, yet the result has just one between
  // them.
  EXPECT_EQ(news.Templates()[0].GetParamAsImage("art"), "https://cdn.test/fair.png");
  EXPECT_EQ(news.Templates()[0].GetParamAsImage("own"), "x.png");
  // This page has no CDN, so its relative path can't become a URL.
  EXPECT_EQ(news.Templates()[1].GetParamAsImage("art"), "");
  Hub::Instance()->Logout();
  world.RunFrames(1);
  // `news` still refers to the same manager after the logout, so the hub must not destroy it
  // there.
  EXPECT_TRUE(news.Templates().empty());
  EXPECT_EQ(news.Hash(), "h1");
  loginData = Json::Table();
  Login();  // must also succeed without news
}

TEST_F(NewsAndRatingTest, NewsCanBeRequested) {
  Login();
  Reply("/motd/status", JSON::Parse(R"({"hash": "h2", "url": "u"})"));
  std::string status;
  MOTDAPI(*Hub::Instance()->ApiEndPoint())
      .FetchStatus(/*templates=*/true, [&](const std::string& error, const Json& result) {
        // An error would be put before the status, so it would end the wait and then fail the
        // comparison.
        status = error + MOTDStatus(result).ToString();
      });
  EXPECT_TRUE(Until(world, [&] { return !status.empty(); }));
  EXPECT_EQ(status, "Active:True Url:u Templates:0");
  // An empty table overrides the argument, while the null value in the next line lets it through.
  EXPECT_EQ(OneImage("https://cdn.test", Json::Table()).CDN, "");
  EXPECT_EQ(TiltedSale("https://cdn.test", {}).CDN, "https://cdn.test");
}

TEST_F(NewsAndRatingTest, RatingAnswersReachTheBackend) {
  config.GameComponents = {CreateManager<RateMyAppManager>};
  Login();
  auto& manager = *Hub::Instance()->GetManager<RateMyAppManager>();
  std::vector<std::string> heard;
  manager.OnTriggerUpdated = [&] { heard.push_back(manager.Trigger.IsValid() ? "asked" : "nothing to ask"); };
  // Without "suggest" the trigger isn't valid, so SubmitHappy answers "tgr_inv". The second push
  // has it, and also shows that "Trigger" is handled like "trigger".
  manager.Async("trigger", JSON::Parse(R"({"hash": "h", "set": "s", "url": "u"})"));
  manager.SubmitHappy([&](const std::string& error) { heard.push_back(error); });
  manager.Async("Trigger", JSON::Parse(R"({"hash": "h", "set": "s", "url": "u", "suggest": "v"})"));
  Reply("/ratemyapp/rate/complete", JSON::Parse(R"({"awarded": [{"t": "res", "n": "hc", "q": 5}, {"t": "res"}]})"));
  manager.RateComplete([&](const std::string& error, const std::vector<RedeemerItem>& awarded) {
    heard.push_back(error + std::to_string(awarded.size()));
  });
  EXPECT_TRUE(Until(world, [&] { return heard.size() == 4; }));
  // The last entry is an empty error followed by the count: of the two awarded items, the one
  // without a name and quantity is left out.
  EXPECT_THAT(heard, testing::ElementsAre("nothing to ask", "tgr_inv", "asked", "1"));
  EXPECT_EQ(TakeCalls().back().body["set"].Text(), "s");
}

}  // namespace
}  // namespace Hux::Zentro
