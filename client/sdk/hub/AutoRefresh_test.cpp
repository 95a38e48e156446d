/*
 * Tests the refreshing of data sets through a hub with prepared backend replies and a clock that
 * the tests advance. Three small data sets stand for the main cases: Prizes is required, Events
 * also handles a push of its own, and Offers is optional. A test usually fills loginData, logs in,
 * prepares a reply, moves the time on and then compares the requests made and the texts held. The
 * cache tests at the end log in twice, to see whether the second login can use the file written by
 * the first.
 */
#include <filesystem>

#include "client/sdk/hub/AutoRefreshingManager.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "engine/core/Stream.h"
#include "engine/platform/Directories.h"

namespace Hux::Zentro {
namespace {

namespace fs = std::filesystem;
using engine::Json;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

// Holds a text. Data without a text is invalid, and the text "bad" causes an exception. With `takesTime`, the callback
// is stored in `pendingCallback`, for the test to call.
struct DataSet : AutoRefreshingManager {
  using AutoRefreshingManager::AutoRefreshingManager;
  // The text "bad" throws before the callback is called, so the manager itself has to report the
  // data as invalid.
  void OnData(const Json& data, Action<bool> callback) override {
    const bool isValid = data.Has("text");
    if (data["text"].Text() == "bad") throw std::runtime_error("bad data");
    if (isValid) text = data["text"].Text();
    if (takesTime) {
      pendingCallback = std::move(callback);
    } else {
      callback(isValid);
    }
  }
  std::string text;
  bool takesTime = false;
  Action<bool> pendingCallback;
};
struct Prizes : DataSet {
  Prizes() : DataSet("prizes", 3) {}
};
struct Events : DataSet {
  // The handler is registered under "Begun", while the test pushes "begun": the case of a message
  // name does not matter.
  Events() : DataSet("events", 1) { On<std::string>("Begun", &Events::OnBegun); }
  void OnBegun(const std::string& name) { text = name; }
};
struct Offers : DataSet {
  Offers() : DataSet("offers", 1) {}
  // Being optional, Offers connects without data if the login has no section for it, whereas
  // Prizes and Events each send a request of their own.
  bool Optional() const override { return true; }
};

// The data sits under a key equal to the name, so an update for "prizes" has the fields name,
// check, refresh, cache and prizes. The same shape serves for login sections, replies and pushes.
Json MakeUpdate(const std::string& name, const std::string& check, int refresh, const Json& data, bool cache = false) {
  return Json::Table({{"name", name}, {"check", check}, {"refresh", refresh}, {"cache", cache}, {name, data}});
}
Json Text(std::string_view text) { return Json::Table({{"text", text}}); }

struct AutoRefreshTest : FixedRepliesTest {
  static constexpr const char *kGroup = "/autorefresh/grouprefresh", *kSingle = "/autorefresh/prizes/refresh";

  // Requests list the data sets in the order in which they were added to the controller, and the
  // ElementsAre checks below rely on this order.
  AutoRefreshTest() { config.GameComponents = {CreateManager<Prizes>, CreateManager<Events>, CreateManager<Offers>}; }

  template <class T>
  static T& Get() {
    return *Hub::Instance()->GetManager<T>();
  }
  static AutoRefreshingController& Controller() { return *Hub::Instance()->AutoRefreshingController; }
  void Wait(int seconds) {  // advances the backend's time
    Time::SetNow(Time::Now() + seconds);
    world.RunFrames(1);
  }
  // Returns entries such as "prizes#p1", the name and the check value that the device holds. If
  // the request does not come in time, the list is empty and the caller's comparison fails.
  std::vector<std::string> RequestedDataSets(std::size_t call) {  // the data sets in the group request with this index
    if (!Until(world, [&] { return Calls(kGroup).size() > call; })) return {};
    const Json query = Calls(kGroup)[call];
    std::vector<std::string> names;
    // The query has flat keys, groups.0.name, groups.1.name and so on, so the first missing index
    // ends the list.
    for (int i = 0; query.Has("groups." + std::to_string(i) + ".name"); ++i) {
      const std::string group = "groups." + std::to_string(i);
      names.push_back(fmt::format("{}#{}", query[group + ".name"].Text(), query[group + ".hash"].Text()));
    }
    return names;
  }
};

TEST_F(AutoRefreshTest, BatchesDataThatIsDueSoon) {
  const int now = Time::Now();
  loginData = Json::Table({{"prizes", MakeUpdate("prizes", "p1", now + 100, Text("old"))},
                           {"events", MakeUpdate("events", "e1", now + 110, Text("same"))},
                           {"offers", MakeUpdate("offers", "o1", now + 160, Text("later"))}});
  Login();
  EXPECT_EQ(Get<Prizes>().text, "old");
  int changes = 0;
  Get<Events>().DataChanged += [&] { ++changes; };
  Get<Prizes>().DataChanged += [&] { changes += 10; };

  // Events have not changed, so only their next refresh time is updated.
  Reply(kGroup, Json::Table({{"updates", Json::List({MakeUpdate("prizes", "p2", now + 900, Text("new")),
                                                     MakeUpdate("events", "e1", now + 900, Text("unread"))})}}));
  Wait(80);
  // The check at 80 seconds finds nothing due. The next one needs more than 20 further seconds,
  // hence 21. At 101, prizes (100) are due, events (110) join because they are below 101 + 40 =
  // 141, and offers (160) stay out.
  Wait(21);
  EXPECT_THAT(RequestedDataSets(0), ElementsAre("prizes#p1", "events#e1"));
  ASSERT_TRUE(Until(world, [] { return Get<Prizes>().text == "new"; }));
  // Only the listener of Prizes adds 10. A call for Events, whose check value is still "e1", would
  // make it 11.
  EXPECT_EQ(changes, 10);
  EXPECT_EQ(Get<Events>().text, "same");
  EXPECT_EQ(Get<Events>().NextRefresh(), now + 900);

  // Offers get no update: they keep their data, and are due again at the next check.
  Reply(kGroup, Json::Table({{"updates", Json::List()}}));
  Wait(61);
  EXPECT_THAT(RequestedDataSets(1), ElementsAre("offers#o1"));
  ASSERT_TRUE(Until(world, [] { return Get<Offers>().CanStartRefresh(); }));
  Wait(10);
  // The check at 162 seconds sent the request for offers. At 172 the interval of 20 has not
  // passed, at 183 it has, and offers are still due since 160.
  Wait(11);
  EXPECT_THAT(RequestedDataSets(2), ElementsAre("offers#o1"));
  EXPECT_EQ(Get<Offers>().text, "later");
}

TEST_F(AutoRefreshTest, RecoversFromFailedRefresh) {
  ReplyWithError(kSingle, "^It is broken");
  loginData = Json::Table({{"events", MakeUpdate("events", "e1", Time::Now() + 900, Text("here"))}});
  Login();
  // Prizes are required but missing from the login data, so connecting sends a single request. Its
  // failure still lets the login finish.
  ASSERT_THAT(Calls(kSingle), SizeIs(1));
  EXPECT_EQ(Calls(kSingle)[0]["reason"].Text(), "onConnect");
  EXPECT_EQ(Calls(kSingle)[0]["api"].Text(), "3");

  // The backend can request another attempt, immediately or at the next check.
  Wait(10);
  // Makes prizes due at once, but only 10 seconds have passed since the login, so the controller
  // does not check yet. The immediate variant below also resets the time of the last check.
  Get<Prizes>().Async("Refresh", {});
  world.RunFrames(2);
  EXPECT_THAT(Calls(kGroup), IsEmpty());
  Get<Prizes>().Async("Refresh", Json::Table({{"immediate", true}}));
  // Nothing follows the "#", because no data has been accepted so far.
  EXPECT_THAT(RequestedDataSets(0), ElementsAre("prizes#"));
}

TEST_F(AutoRefreshTest, RetriesInvalidDataWithGrowingPausesThenGivesUp) {
  loginData = Json::Table({{"prizes", MakeUpdate("prizes", "p1", Time::Now() + 900, Text("good"))},
                           {"events", MakeUpdate("events", "e1", Time::Now() + 900, Text("here"))}});
  Login();
  const auto push = [](const Json& data) {
    // The check value is built from the data, so it differs from the one in use and the data is
    // really read. A rejected push leaves the old check value in place, so repeating it is not
    // taken for unchanged data.
    Controller().Async("RefreshData", MakeUpdate("prizes", "p" + JSON::Stringify(data), Time::Now() + 900, data));
  };
  push({});
  push({});
  // Two failures in a row reach RefreshFailProblem, and one valid data set resets the count.
  EXPECT_TRUE(Get<Prizes>().IsHavingNetworkProblems());
  push(Text("better"));
  EXPECT_FALSE(Get<Prizes>().IsHavingNetworkProblems());

  // Failure number n, counted from 0, is retried after n * 30 seconds: 0, 30, 60, 90 and 120. Five
  // seconds earlier the retry must not be due.
  for (const int wait : {0, 30, 60, 90, 120}) {
    push({});
    const int now = Time::Now();
    EXPECT_TRUE(Get<Prizes>().IsForced(now + wait));
    EXPECT_FALSE(Get<Prizes>().IsForced(now + wait - 5));
  }
  EXPECT_EQ(Get<Prizes>().text, "better");
  EXPECT_TRUE(Hub::Instance()->IsConnected());
  // The sixth failure in a row exceeds RefreshFailMax, which is 5, and ends the session.
  push({});
  EXPECT_FALSE(Hub::Instance()->IsConnected());
}

TEST_F(AutoRefreshTest, FailedOrSlowDataDoesNotDelayOthers) {
  const int now = Time::Now();
  loginData = Json::Table({{"prizes", MakeUpdate("prizes", "p1", now + 100, Text("old"))},
                           {"events", MakeUpdate("events", "e1", now + 100, Text("old"))},
                           {"offers", MakeUpdate("offers", "o1", now + 100, Text("old"))}});
  Login();
  // The listener throws after the new data has been accepted, so Events still count as refreshed
  // and report "e2" next time.
  Get<Events>().DataChanged += [] { throw std::runtime_error("a listener failed"); };
  Get<Offers>().takesTime = true;
  Reply(kGroup, Json::Table({{"updates", Json::List({MakeUpdate("prizes", "p2", now + 900, Text("bad")),
                                                     MakeUpdate("events", "e2", now + 140, Text("new")),
                                                     MakeUpdate("offers", "o2", now + 140, Text("new"))})}}));
  Wait(101);
  EXPECT_THAT(RequestedDataSets(0), ElementsAre("prizes#p1", "events#e1", "offers#o1"));
  ASSERT_TRUE(Until(world, [] { return bool(Get<Offers>().pendingCallback); }));
  Wait(50);
  // At 151 seconds prizes are forced since their failure at 101 and keep "p1", and events are due
  // since 140. Offers, also replied to with 140, are left out because their data is still being
  // read.
  EXPECT_THAT(RequestedDataSets(1), ElementsAre("prizes#p1", "events#e2"));
  Get<Offers>().pendingCallback(true);
  // The previous check was at 151 seconds, so the next one is possible from 172 on. By then the
  // late answer has put "o2" and the due time 140 into effect.
  Wait(21);
  EXPECT_THAT(RequestedDataSets(2), Contains("offers#o2"))
      << "offers must be refreshed again after their pendingCallback answer";
}

TEST_F(AutoRefreshTest, OtherPushesReachTheirHandlers) {
  Login();
  Get<Events>().Async("begun", "the flood");
  EXPECT_EQ(Get<Events>().text, "the flood");
  // The handler takes a string, so a list as payload cannot be converted.
  EXPECT_THROW(Get<Events>().Async("begun", Json::List()), engine::RecordError);
}

TEST_F(AutoRefreshTest, RefreshRequestedDuringAnotherFollowsIt) {
  const int now = Time::Now();
  loginData = Json::Table({{"prizes", MakeUpdate("prizes", "p1", now + 900, Text("old"))},
                           {"events", MakeUpdate("events", "e1", now + 900, Text("here"))}});
  Login();
  Get<Prizes>().takesTime = true;
  Controller().Async("RefreshData", MakeUpdate("prizes", "p2", now + 900, Text("new")));
  // The data of "p2" is still being read, so this request is only noted. The empty list of calls
  // below shows that it does not start a second refresh in parallel.
  Get<Prizes>().Async("refresh", Json::Table({{"immediate", true}}));
  world.RunFrames(2);
  EXPECT_THAT(Calls(kGroup), IsEmpty());
  Get<Prizes>().pendingCallback(true);
  // The push named now + 900 as the next time, yet the noted request takes precedence and goes out
  // with the new check value "p2".
  EXPECT_THAT(RequestedDataSets(0), ElementsAre("prizes#p2"));
}

TEST_F(AutoRefreshTest, DropsReplyAfterEndOfSession) {
  loginData = Json::Table({{"prizes", MakeUpdate("prizes", "p1", Time::Now() + 900, Text("mine"))},
                           {"events", MakeUpdate("events", "e1", Time::Now() + 900, Text("here"))}});
  Login();
  Reply(kSingle, MakeUpdate("prizes", "p2", Time::Now() + 900, Text("of nobody")));
  bool isOver = false;
  Controller().Refresh(Get<Prizes>(), "test", [&](bool isNew) {
    EXPECT_FALSE(isNew);
    isOver = true;
  });
  // The reply is still on its way at the logout. The callback must be called nevertheless, with
  // false, or a caller waiting for it would hang.
  Hub::Instance()->Logout();
  ASSERT_TRUE(Until(world, [&] { return isOver; }));
  EXPECT_EQ(Get<Prizes>().text, "mine");
  EXPECT_EQ(Get<Prizes>().State(), SubSystemState::Disconnected);
}

TEST_F(AutoRefreshTest, DropsDataReadAfterEndOfSession) {
  loginData = Json::Table({{"prizes", MakeUpdate("prizes", "p1", Time::Now() + 900, Text("mine"))},
                           {"events", MakeUpdate("events", "e1", Time::Now() + 900, Text("here"))}});
  Login();
  Get<Prizes>().takesTime = true;
  Controller().Async("RefreshData", MakeUpdate("prizes", "p2", Time::Now() + 900, Text("slow")));
  Hub::Instance()->Logout();
  // This answer belongs to the ended session. If it were accepted, the manager would become
  // Connected again and hold "p2".
  Get<Prizes>().pendingCallback(true);
  EXPECT_EQ(Get<Prizes>().State(), SubSystemState::Disconnected);
  EXPECT_EQ(Get<Prizes>().CheckHash(), "");
}

// ---- Cached data

struct AutoRefreshCacheTest : AutoRefreshTest {
  AutoRefreshCacheTest() {
    config.GameComponents = {CreateManager<Prizes>};
    loginData = Json::Table({{"ccs", "sign"},
                             {"eKey", "0123456789abcdef"},
                             {"prizes", MakeUpdate("prizes", "p1", Time::Now() + 900, Text("kept"), /*cache=*/true)}});
  }
  ~AutoRefreshCacheTest() override { fs::remove_all(Folder()); }
  static fs::path Folder() { return fs::path(engine::directories::Persistent()) / "prizes"; }

  // Logs in again. This time the backend replies that the device has the data.
  void LoginAgain() {
    Hub::Instance()->Logout();
    loginData.Set("prizes",
                  MakeUpdate("prizes", "p1", Time::Now() + 900, Json::Table({{"loadCache", true}}), /*cache=*/true));
    // With the text cleared, "kept" can come back only from the cache and "sent" only from the
    // group request.
    Get<Prizes>().text.clear();
    Reply(kGroup,
          Json::Table({{"updates", Json::List({MakeUpdate("prizes", "p1", Time::Now() + 900, Text("sent"))})}}));
    // A data set whose cache proves unusable is forced, but still waits for the controller's next
    // check, so more than the interval of 20 seconds has to pass.
    Wait(21);
    Login();
  }
};

TEST_F(AutoRefreshCacheTest, IsNotSentAgain) {
  Login();
  LoginAgain();
  EXPECT_EQ(Calls("/account/data").back()["cachedchecks.prizes"].Text(), "p1");
  EXPECT_EQ(Get<Prizes>().text, "kept");
  EXPECT_THAT(Calls(kGroup), IsEmpty());

  Controller().Async("refreshdata", MakeUpdate("prizes", "p2", Time::Now() + 900, Text("newer"), /*cache=*/true));
  // Saving "p2" clears the player's whole folder first, so the file of the older version must be
  // gone.
  EXPECT_FALSE(fs::exists(Folder() / "7" / "p1"));
  EXPECT_EQ(Controller().GetCachedCheckes(), Json::Table({{"prizes", "p2"}}));
  EXPECT_EQ(Controller().Cache().LoadCache("prizes"), Text("newer"));
}

TEST_F(AutoRefreshCacheTest, IsSentAgainIfUnusable) {
  const fs::path file = Folder() / "7" / "p1";
  // Each case makes the cache unusable in another way: the file is absent, altered or too short,
  // player 8 has no such file in the folder, or the file name's signature no longer matches.
  const std::pair<const char*, std::function<void()>> cases[] = {
      {"missing", [&] { fs::remove(file); }},
      {"damaged",
       [&] {
         engine::Bytes bytes = engine::ReadFile(file);
         bytes[10] ^= 1;
         engine::FileStream::Create(file).Write(bytes);
       }},
      {"cut off", [&] { fs::resize_file(file, 5); }},
      {"of another player", [&] { uid = 8; }},
      {"of another key", [&] { loginData.Set("ccs", "other"); }},
  };
  for (const auto& [name, spoil] : cases) {
    SCOPED_TRACE(name);
    const Json before = loginData.DeepCopy();
    // Logging in with the full data writes the cache file anew, so no case depends on what the one
    // before did to it.
    Login();
    ASSERT_EQ(Get<Prizes>().text, "kept");
    spoil();
    LoginAgain();
    EXPECT_EQ(Get<Prizes>().text, "sent");
    Hub::Instance()->Logout();
    loginData = before;
    uid = 7;
  }
}

TEST_F(AutoRefreshCacheTest, StaysInItsFolder) {
  loginData.Set("prizes", MakeUpdate("prizes", "../../p1", Time::Now() + 900, Text("kept"), /*cache=*/true));
  Login();
  EXPECT_EQ(Get<Prizes>().text, "kept");
  // From prizes/7, the name "../../p1" would lead to p1 in the persistent directory itself.
  // SaveCache refuses it and records nothing, so no check value is reported either, while the data
  // is still used.
  EXPECT_FALSE(fs::exists(Folder().parent_path() / "p1"));
  EXPECT_EQ(Controller().GetCachedCheckes(), Json::Table());
}

}  // namespace
}  // namespace Hux::Zentro
