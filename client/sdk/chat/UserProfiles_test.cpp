/*
 * Checks when profiles are requested, how their statistics and titles are read, and which of them
 * survive in the cache and on the device. The fixture logs in with fixed replies and a very small
 * cache; the tests then request profiles or push "update" messages and look at the recorded calls.
 * Reading those calls also removes them, so the order of the checks matters.
 */
#include <gmock/gmock.h>

#include "client/sdk/chat/UserProfileManager.h"
#include "client/sdk/chat/UserTitleManager.h"
#include "client/sdk/events/StatsManager.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "engine/platform/Preferences.h"

namespace Hux::Zentro {
namespace {

using testing::ElementsAre;
using testing::Pair;

struct UserProfilesTest : FixedRepliesTest {
  UserProfilesTest() {
    // Clears what an earlier test saved; otherwise Connect would load those profiles and fewer
    // requests would be made.
    engine::preferences::DeleteAll();
    config.GameComponents = {CreateManager<StatsManager>, CreateManager<UserTitleManager>,
                             CreateManager<UserProfileManager>};
    // These settings must be in place before Login, which connects the managers. A cached_max of 1
    // still leaves room for two profiles, because the limit is checked before each insert.
    loginData = JSON::Parse(R"({"userprofile": {"cached_max": 1},
      "gamestats": {"setData": {"a": {"sid": "pace", "dataType": "float"},
                                "b": {"sid": "motto", "dataType": "string"}}},
      "usertitle": {"availableTitles": {"first": {"title": "First"}}, "localTitles": {"first": {"ts": 5}}}})");
    Reply("/userprofile/", Profile(8, "Bo"));
    // The empty table in the middle has no player id and must be left out of the result, so three
    // entries give two profiles.
    Reply("/userprofile/bulk",
          Json::Table({{"users", Json::List({Profile(8, "Bo"), Json::Table(), Profile(9, "Cy")})}}));
    Login();
    profiles = Hub::Find<UserProfileManager>();
  }

  static Json Profile(int uid, const char* name) {
    return Json::Table({{"uid", uid}, {"name", name}, {"gamestats", Json::Table({{"pcs", 12}})}});
  }
  std::string NameOf(Id uid) {
    // An empty name means that no answer has come yet. An error is put in front of the name, so a
    // failed request ends the wait too and shows up in the comparison.
    std::string name;
    profiles->GetProfile(uid, /*forceRefresh=*/false,
                         [&](const std::string& error, const UserProfileManager::Profile& profile) {
                           name = error + (profile ? profile->name : "");
                         });
    EXPECT_TRUE(Until(world, [&] { return !name.empty(); }));
    return name;
  }
  int TimesAsked(const std::string& path, const char* uid = nullptr) {  // counts the requests since the last call
    int times = 0;
    // TakeCalls empties the list, so calls to other paths are dropped as well and cannot be
    // counted afterwards.
    for (const Call& call : TakeCalls()) times += call.path == path && (!uid || call.body["uid"].Text() == uid);
    return times;
  }
  void FetchBoth() {
    std::size_t count = 0;
    profiles->GetProfilesBulk({8, 9}, /*forceRefresh=*/false,
                              [&](const std::string&, const auto& all) { count = all.size(); });
    ASSERT_TRUE(Until(world, [&] { return count == 2; }));
  }

  UserProfileManager* profiles = nullptr;
};

TEST_F(UserProfilesTest, AreFetchedOnlyIfMissingOrOutdated) {
  FetchBoth();
  EXPECT_EQ(TimesAsked("/userprofile/bulk"), 1);
  EXPECT_EQ(NameOf(8), "Bo");
  EXPECT_EQ(TimesAsked("/userprofile/", "8"), 1) << "a profile that came in bulk must be fetched in full once";
  EXPECT_EQ(NameOf(8), "Bo");
  FetchBoth();
  // Player 8 is now cached in full and 9 in short form, which is enough for a bulk request, so
  // nothing is sent.
  EXPECT_EQ(TakeCalls().size(), 0u);
  EXPECT_EQ(profiles->GetCachedProfile(9)->GetIntStat("pcs"), 12);
  EXPECT_EQ(profiles->GetCachedProfile(9)->GetIntStat("odd", 3), 3);
  // One second past the default limit of 5 * 60 = 300 seconds for full profiles.
  Time::SetNow(Time::Now() + 301);
  EXPECT_EQ(NameOf(8), "Bo");
  EXPECT_EQ(TimesAsked("/userprofile/", "8"), 1);
}

TEST_F(UserProfilesTest, HaveTypedStatisticsAndATitleOfTheirOwnChoice) {
  profiles->Async("update", JSON::Parse(R"({"uid": 8, "title": "First",
                                            "gamestats": {"pace": 1.5, "motto": "Slow", "odd": 12.9}})"));
  const auto other = profiles->GetCachedProfile(8);
  EXPECT_EQ(other->GetFloatStat("pace"), 1.5f);
  EXPECT_EQ(other->GetIntStat("pace", 3), 3) << "a float must not be read as a whole number";
  EXPECT_EQ(other->GetStringStat("motto"), "Slow");
  // "odd" is not declared in the fixture's setData. It is read as a whole number, and 12.9 loses
  // its fraction.
  EXPECT_EQ(other->GetIntStat("odd"), 12);
  EXPECT_THAT(other->gameIntStats(), ElementsAre(Pair("odd", 12)));
  EXPECT_THAT(other->gameFloatStats(), ElementsAre(Pair("pace", 1.5f)));
  EXPECT_EQ(other->GetLocalizedTitle(), "First");

  // Player 7 is the local one, so this push fills localProfile, with no active title and a rank
  // below the highest.
  profiles->Async("update", JSON::Parse(R"({"uid": 7, "usertitle": {"activeTitleId": "", "highestRankId": "known"}})"));
  const auto localProfile = profiles->localProfile;
  ASSERT_EQ(localProfile->myTitles.size(), 1u);
  EXPECT_FALSE(localProfile->isLegend());
  Reply("/usertitle/activetitle/first", JSON::Parse(R"({"activeTitleId": "first", "highestRankId": "legend"})"));
  std::string title;
  // Player 8 is somebody else, so this call must not change a title. Only the next one may lead to
  // the reply above, whose highestRankId then makes the local player a legend.
  other->setActiveTitle(localProfile->myTitles[0], [&](const UserTitle&) { title = "somebody else's"; });
  localProfile->setActiveTitle(localProfile->myTitles[0], [&](const UserTitle& active) { title = active.title(); });
  EXPECT_TRUE(Until(world, [&] { return title == "First"; }));
  EXPECT_TRUE(localProfile->isLegend());
}

TEST_F(UserProfilesTest, AreSavedExceptForTheOldest) {
  FetchBoth();
  Time::SetNow(Time::Now() + 10);
  // The third profile exceeds the limit. The local player's is never dropped, so 8 or 9 must go;
  // the check below leaves open which one.
  profiles->Async("update", Profile(7, "Ana"));
  EXPECT_EQ(profiles->localProfile->uid, Id(7));
  EXPECT_FALSE(profiles->GetCachedProfile(8) && profiles->GetCachedProfile(9));
  profiles->Disconnect(true);
  EXPECT_TRUE(JSON::Parse(engine::preferences::Text("cache_UserProfileManager")).Has("7"));
  // Forgets the earlier requests, so that only the refresh started by Connect is counted at the
  // end.
  TakeCalls();
  profiles->Connect();
  EXPECT_EQ(profiles->GetCachedProfile(7), nullptr) << "the saved profiles must be read only once";
  EXPECT_TRUE(profiles->localProfile) << "messages to the chat need the player's picture at once";
  EXPECT_TRUE(Until(world, [&] { return TimesAsked("/userprofile/", "7") == 1; }))
      << "the player's own profile must be refreshed";
}

}  // namespace
}  // namespace Hux::Zentro
