#include "client/sdk/login/LoginManager.h"

#include <ctime>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "client/core/runtime/BugReport.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/login/Account.h"
#include "client/sdk/login/Device.h"
#include "client/sdk/login/LoginTest.h"
#include "client/session/BuildConstants.h"
#include "engine/core/Await.h"
#include "engine/platform/Directories.h"
#include "standins/backend/Backend.h"

namespace Hux::Zentro {
namespace {

using testing::_;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

// The requests of a login once the settings are loaded, in order. Tests refer to them by index.
// /auth/init precedes them in the first login, a login during a session skips the first one, and a
// player without a faction skips the last one.
const std::vector<std::string> kLoginPaths = {"/auth/enumerate", "/auth/prelogin", "/auth/login", "/account/data",
                                              "/world/data"};

TEST_F(LoginTest, LogsInFromScratch) {
  FakeService::Of("google").isOpen = false;
  ReplyJson("/auth/init", R"({"auth":{"facebook":false},"bugsnag_sample_rate":0})");
  // This reply and the next one both contain `cid`, to show which one wins when they are merged
  // into the session's data.
  ReplyJson("/account/data", R"({"nueData":{"enabled":true,"chosenFaction":true},"cid":"of the account"})");
  ReplyJson("/world/data", R"({"cid":"of the world","mapId":"m1"})");
  logins->loginDataRequestAppendData = Json::Table({{"disableNUE", true}});

  hub->Login();
  ASSERT_TRUE(Until(world, [&] { return logins->LoginState() == LoginState::LoggedIn; }));
  // Copied now, between LoggedIn and IsConnected, because the data is cleared once the managers
  // have logged in, as checked below. The account's `cid` has been kept, and `mapId` added from
  // the world's reply.
  const Json data = logins->LoginData();
  EXPECT_EQ(data["cid"].Text(), "of the account");
  EXPECT_EQ(data["mapId"].Text(), "m1");
  ASSERT_TRUE(Until(world, [&] { return hub->IsConnected(); }));
  EXPECT_THAT(TakeHeard(), ElementsAre("logged in"));
  EXPECT_EQ(logins->LocalUserId().Value(), 1001);
  EXPECT_EQ(logins->AuthenticatorName(), "device");
  EXPECT_EQ(logins->Authenticators().size(), 1u);  // the other two are disabled, one by the backend and one by itself
  EXPECT_EQ(logins->LoginData().Size(), 0u);
  // The default of -1 would reveal that the setting was never stored, which a default of 0 would
  // hide.
  EXPECT_EQ(engine::preferences::Integer("bugsnag.sample.rate", -1), 0);

  const std::vector<Call> calls = TakeCalls();
  ASSERT_THAT(Paths(calls), ElementsAre("/auth/init", kLoginPaths[0], kLoginPaths[1], kLoginPaths[2], kLoginPaths[3],
                                        kLoginPaths[4]));
  const std::string udid = Device::UniqueIdentifier();
  // The first four requests, up to /auth/login, are sent before there is a token, so they identify
  // the device in their body. The last two carry the token in their query instead.
  for (int i = 0; i < 4; ++i) {
    EXPECT_EQ(calls[i].body["device"]["udid"].Text(), udid) << calls[i].path;
    EXPECT_EQ(calls[i].body["platform"].Text(), "android") << calls[i].path;
    EXPECT_FALSE(calls[i].query.Has("stoken"));
  }
  EXPECT_EQ(calls[1].body["auth"]["device"]["udid"].Text(), udid);
  EXPECT_EQ(calls[2].body["_v"].Number(), 4);
  EXPECT_EQ(calls[3].body["authenticator"].Text(), "device");
  EXPECT_EQ(calls[3].body["credentials"]["udid"].Text(), udid);
  // A boolean that was added to the request is sent as the text "True".
  EXPECT_EQ(calls[4].query["disableNUE"].Text(), "True");
  for (int i = 4; i < 6; ++i) {
    EXPECT_EQ(calls[i].query["stoken"].Text(), "TOKEN-1");
    EXPECT_FALSE(calls[i].query.Has("platform"));
  }
}

TEST_F(LoginTest, SecretsStayOutOfFilesLogsAndBugReports) {
  ASSERT_TRUE(Login());
  const std::string udid = Device::UniqueIdentifier();
  // Writes the preferences to disk, so that the search below covers them.
  engine::preferences::Save();
  for (const auto& file : std::filesystem::recursive_directory_iterator(engine::directories::Persistent())) {
    if (!file.is_regular_file()) continue;
    std::ostringstream text;
    text << std::ifstream(file.path()).rdbuf();
    EXPECT_THAT(text.str(), Not(HasSubstr("TOKEN-1"))) << file.path();
  }
  const std::string logged = log.TakeText();
  // The device's identifier is looked for only in the log and in the bug report, the token in the
  // files as well.
  for (const std::string& secret : {std::string("TOKEN-1"), udid}) {
    EXPECT_THAT(logged, Not(HasSubstr(secret)));
    EXPECT_THAT(JSON::Stringify(BugReport::GetData()), Not(HasSubstr(secret)));
  }
}

TEST_F(LoginTest, LoadsSettingsOnlyOncePerRun) {
  logins->loginDataRequestAppendData = Json::Table({{"disableNUE", true}});
  ASSERT_TRUE(Login());
  hub->Logout();
  EXPECT_EQ(logins->LocalUser(), nullptr);
  EXPECT_EQ(FakeService::Of("google").logouts, 1);
  // Discards the first login's requests, so that the indices below count from the second login.
  TakeCalls();
  ASSERT_TRUE(Login());
  const std::vector<Call> calls = TakeCalls();
  EXPECT_EQ(Paths(calls), kLoginPaths);
  // Index 3 is /account/data here, not 4 as in a first login, because /auth/init is absent. The
  // additional data was used up by the first login.
  EXPECT_FALSE(calls[3].query.Has("disableNUE"));
  EXPECT_THAT(TakeHeard(), ElementsAre("logged in", "disconnected ID_ZENTRO_ERROR_ZENTRO_LOGGED_OUT", "logged in"));

  ASSERT_TRUE(Login());  // a login during a session keeps the player and the authenticator
  // Starts at /auth/prelogin: the accounts aren't enumerated again, since the authenticator is
  // already known.
  EXPECT_EQ(Paths(TakeCalls()), std::vector(kLoginPaths.begin() + 1, kLoginPaths.end()));
}

TEST_F(LoginTest, APlayerWithoutAFactionLoadsNoWorld) {
  // `chosenFaction` is absent, which counts as not chosen. The first test sets it, and there
  // /world/data is requested.
  ReplyJson("/account/data", R"({"nueData":{"enabled":true}})");
  ASSERT_TRUE(Login());
  EXPECT_FALSE(logins->UserHasFaction);
  EXPECT_THAT(Paths(TakeCalls()), Not(Contains("/world/data")));
}

TEST_F(LoginTest, ReportsWhyLoginFailed) {
  struct Case {
    std::string path, reply;
    std::vector<std::string> heard;
  };
  // At /auth/prelogin, an error alone is a failure, a `url` turns it into an update, and `support`
  // together with a `url` into a support message. At /auth/login, `banned` counts only without a
  // `url`. At /auth/enumerate, a `url` changes nothing. Only errors from /auth/prelogin reach the
  // listener with their "^".
  const Case cases[] = {
      {"/auth/init", R"({"err":"^No","result":{"fatal":false}})", {"failed No"}},
      {"/auth/enumerate", R"({"err":"^No","result":{"fatal":false,"url":"https://a"}})", {"failed No"}},
      {"/auth/prelogin", R"({"err":"^Old","result":{"fatal":false}})", {"failed ^Old"}},
      {"/auth/prelogin", R"({"err":"^Old","result":{"fatal":false,"url":"https://a"}})", {"update https://a"}},
      {"/auth/prelogin",
       R"({"err":"^Old","result":{"fatal":false,"url":"https://a","support":true}})",
       {"support ^Old https://a"}},
      {"/auth/login", R"({"err":"^Out","result":{"fatal":false,"banned":true}})", {"banned Out"}},
      {"/auth/login",
       R"({"err":"^Out","result":{"fatal":false,"banned":true,"url":"https://a"}})",
       {"update https://a"}},
      {"/auth/login",
       R"({"err":"^Out","result":{"fatal":false,"url":"https://a","support":true}})",
       {"support Out https://a"}},
      {"/account/data", R"({"err":"^No","result":{"fatal":false}})", {"failed No"}},
      {"/world/data", R"({"err":"^No","result":{"fatal":false}})", {"failed No"}},
      // Without "fatal": false, errors also end the session. The listener must still get the link.
      {"/auth/login", R"({"err":"^Out","result":{"banned":true}})", {"banned Out"}},
      {"/auth/prelogin", R"({"err":"^Old","result":{"url":"https://a"}})", {"failed ^Old", "update https://a"}},
      {"/auth/enumerate", R"({"err":"ID_ZENTRO_ERROR_MAINTENANCE"})", {"failed ID_ZENTRO_ERROR_MAINTENANCE"}},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.path + " " + each.reply);
    ReplyText(each.path, each.reply);
    hub->Login();
    // Waits for as many messages as the row lists, since an error that also ends the session can
    // cause two.
    ASSERT_TRUE(RunUntilHeard(each.heard.size()));
    EXPECT_EQ(TakeHeard(), each.heard);
    EXPECT_EQ(logins->LoginState(), LoginState::Disconnected);
    EXPECT_EQ(logins->LocalUser(), nullptr);
    // Restores a good reply, or the following rows would fail at this path too. /auth/login has to
    // supply a token and a player, while an empty table is enough for the others.
    ReplyJson(each.path, each.path == "/auth/login" ? R"({"stoken":"TOKEN-2","user":{"uid":"1001"}})" : "{}");
  }
  ASSERT_TRUE(Login());  // the next login can succeed
}

// A manager that throws in the method `throwsIn`, and connects only if `isReady`.
struct Unruly : SubSystem {
  std::string throwsIn;
  // If false, Connect returns without reporting a connection, which keeps the hub in its
  // Connecting state for as long as a test needs.
  bool isReady = true;
  // Counts the calls of OnLoggedIn, to show whether the manager was told about the login.
  int logins = 0;

  // The names must match exactly. With a misspelled one nothing would be thrown, and the login
  // would succeed.
  void Fail(std::string_view method) const {
    if (throwsIn == method) throw std::runtime_error("thrown by the manager");
  }
  void Initialize(const Config&) override {}
  Json GetLoginInitData() override {
    Fail("GetLoginInitData");
    return Json();
  }
  void PreLoginData(const Json&) override { Fail("PreLoginData"); }
  bool IsPreLoginDataComplete() override {
    Fail("IsPreLoginDataComplete");
    return true;
  }
  void Connect() override {
    Fail("Connect");
    if (isReady) SetState(SubSystemState::Connected);
  }
  void Disconnect(bool) override { Fail("Disconnect"); }
  void OnLoggedIn() override { ++logins; }
};

TEST_F(LoginTest, ExceptionsEndTheLogin) {
  Unruly& manager = *hub->AddManager<Unruly>();
  FakeService& google = FakeService::Of("google");
  google.isLoggedIn = true;  // so the login uses it
  // Each case points to the `throwsIn` of either the manager or the fake service, so one loop can
  // make both of them throw.
  const std::pair<std::string*, const char*> cases[] = {{&manager.throwsIn, "GetLoginInitData"},
                                                        {&google.throwsIn, "Init"},
                                                        {&google.throwsIn, "Authenticate silently"},
                                                        {&google.throwsIn, "Authenticate"},
                                                        {&manager.throwsIn, "PreLoginData"},
                                                        {&manager.throwsIn, "IsPreLoginDataComplete"},
                                                        {&manager.throwsIn, "Connect"}};
  for (const auto& [who, method] : cases) {
    SCOPED_TRACE(method);
    *who = method;
    hub->Login();
    // Each exception must reach the listener as a single failure and leave the hub idle, ready for
    // another login.
    ASSERT_TRUE(RunUntilHeard(1));
    EXPECT_EQ(TakeHeard(), std::vector<std::string>{"failed ID_ZENTRO_ERROR_UNKNOWN"});
    EXPECT_EQ(hub->State(), HubState::Idle);
    // Otherwise the exception would also strike in later rounds, and in the login after the loop.
    who->clear();
  }
  ASSERT_TRUE(Login());
}

// The listener throws when it hears of the login, yet the manager's OnLoggedIn is still called.
// The manager then throws in Disconnect, yet the player is cleared and the manager still ends up
// disconnected.
TEST_F(LoginTest, ExceptionsAfterALoginAffectNothingElse) {
  Unruly& manager = *hub->AddManager<Unruly>();
  listener->then = [](const std::string&) { throw std::runtime_error("thrown by the listener"); };
  manager.throwsIn = "Disconnect";
  ASSERT_TRUE(Login());
  EXPECT_EQ(manager.logins, 1);
  hub->Logout();
  EXPECT_EQ(logins->LocalUser(), nullptr);
  EXPECT_EQ(manager.State(), SubSystemState::Disconnected);
}

TEST_F(LoginTest, ListenerCanLogInAgainAtOnce) {
  Unruly& manager = *hub->AddManager<Unruly>();
  listener->then = [&](const std::string& what) {
    // One case below sets this to false to hold a login. The login that the listener starts must
    // be able to connect.
    manager.isReady = true;
    // Without the condition, each successful login would start another one, without end.
    if (what != "logged in") hub->Login();
  };
  // Each case pairs the first message that the listener must hear with the action that causes it.
  // The listener then logs in from within that message, so "logged in" must follow.
  const std::pair<const char*, std::function<void()>> cases[] = {
      {"disconnected ID_ZENTRO_ERROR_ZENTRO_LOGGED_OUT", [&] { hub->Logout(); }},
      {"disconnected ^Bye", [&] { hub->FatalError("^Bye"); }},
      {"failed ^Bye",
       [&] {
         // Holds the login before it completes, so the same FatalError is heard as "failed" here,
         // but as "disconnected" in the case above, where the session is established.
         manager.isReady = false;
         hub->Login();
         ASSERT_TRUE(Until(world, [&] { return hub->State() == HubState::Connecting; }));
         hub->FatalError("^Bye");
       }},
      {"failed ID_ZENTRO_ERROR_UNKNOWN", [&] { logins->Login(nullptr); }},
      {"banned ^Out", [&] { logins->BannedUser("^Out"); }}};
  ASSERT_TRUE(Login());
  for (const auto& [end, act] : cases) {
    SCOPED_TRACE(end);
    TakeHeard();
    act();
    ASSERT_TRUE(RunUntilHeard(2));
    EXPECT_THAT(TakeHeard(), ElementsAre(end, "logged in"));
    EXPECT_TRUE(hub->IsConnected());
    EXPECT_TRUE(logins->LocalUser());
  }
}

TEST_F(LoginTest, ListenerCanLogOutAtOnce) {
  Unruly& manager = *hub->AddManager<Unruly>();
  listener->then = [&](const std::string&) { hub->Logout(); };  // also called for the logout itself
  hub->Login();
  ASSERT_TRUE(RunUntilHeard(2));
  EXPECT_THAT(TakeHeard(), ElementsAre("logged in", "disconnected ID_ZENTRO_ERROR_ZENTRO_LOGGED_OUT"));
  // The listener hears of the login before the managers do. As it logs out at that moment, the
  // manager is never told about a login.
  EXPECT_EQ(manager.logins, 0);
  EXPECT_EQ(hub->State(), HubState::Idle);
}

TEST_F(LoginTest, FailsWithoutAuthenticators) {
  ReplyJson("/auth/init", R"({"auth":{"device":false,"facebook":false,"google":false}})");
  hub->Login();
  ASSERT_TRUE(RunUntilHeard(1));
  EXPECT_THAT(TakeHeard(), ElementsAre("failed ID_ZENTRO_ERROR_UNKNOWN"));
  // Authenticators that the reply doesn't mention are enabled, so `device` is available again.
  ReplyJson("/auth/init", "{}");
  TakeCalls();
  ASSERT_TRUE(Login());
  EXPECT_THAT(Paths(TakeCalls()), Contains("/auth/init"));  // since the first attempt failed
}

TEST_F(LoginTest, LateAnswersAreIgnored) {
  ASSERT_TRUE(Login());
  hub->Logout();
  FakeService& google = FakeService::Of("google");
  // The service now keeps its callback in `pendingCallback` instead of answering at once, so the
  // test decides when the answer arrives.
  google.isSlow = true;
  logins->Login("google");
  logins->Login("google");  // ignored: the first call continues
  EXPECT_EQ(logins->LoginState(), LoginState::Authenticating);
  hub->Disconnect(false);
  TakeCalls();
  // Delivers valid credentials for a login that has already ended. If they were accepted,
  // /auth/login would be requested during the frames that follow.
  google.pendingCallback("", google.credentials);
  world.RunFrames(10);
  EXPECT_THAT(TakeCalls(), IsEmpty());
  EXPECT_EQ(logins->LoginState(), LoginState::Disconnected);

  logins->Login("google");
  ASSERT_TRUE(Login());  // doesn't wait for the call above

  google.isSlow = false;
  // The service reports no error but also no credentials. The login fails with an empty error, so
  // nothing follows "failed " in the message.
  google.credentials = {};  // the player cancels
  TakeHeard();
  logins->Login("google");
  // No frames are needed here: the service answers within the call, and the login fails before any
  // request is sent.
  EXPECT_THAT(TakeHeard(), ElementsAre("failed "));
}

// A reply that arrives after the player has left must neither log them in nor affect the next login.
TEST_F(LoginTest, LogoutCancelsALogin) {
  // /auth/init must come first, and `again` must be false before it is true: once a login has
  // succeeded, the settings aren't requested again, and the wait for that request would fail.
  for (const std::string& path :
       {std::string("/auth/init"), kLoginPaths[0], kLoginPaths[2], kLoginPaths[3], kLoginPaths[4]}) {
    for (const bool again : {false, true}) {
      SCOPED_TRACE(path);
      TakeCalls();
      HoldReplies(path);
      hub->Login();
      // The request must have been sent before the logout, or there would be no late reply to
      // test.
      ASSERT_TRUE(Until(world, [&] { return !Calls(path).empty(); }));
      hub->Logout();
      TakeCalls();
      TakeHeard();
      // The new login starts while the old reply is still held, so both are under way when the
      // replies are released.
      if (again) hub->Login();
      HoldReplies("");
      // If `again` is false, this is true immediately, so it proves nothing about late replies.
      // The pings below provide the time for them to arrive.
      ASSERT_TRUE(Until(world, [&] { return hub->IsConnected() == again; }));
      for (int pings = 0; pings < 2; ++pings) {  // replies to these pings arrive after all other pending replies
        bool isDone = false;
        hub->ApiEndPoint()->Service(hub->ApiEndPoint()->Post("/util/ping"), [&](Response&) { isDone = true; });
        ASSERT_TRUE(Until(world, [&] { return isDone; }));
      }
      EXPECT_EQ(TakeHeard(), again ? std::vector<std::string>{"logged in"} : std::vector<std::string>());
      // /world/data is the last request of a login. An old login that continued would add a
      // request to the expected number.
      EXPECT_EQ(std::ranges::count(Paths(TakeCalls()), kLoginPaths[4]), again ? 1 : 0);
      EXPECT_EQ(logins->LoginState(), again ? LoginState::LoggedIn : LoginState::Disconnected);
      hub->Logout();
      TakeHeard();
    }
  }
}

TEST_F(LoginTest, LinksAnAccount) {
  logins->Link("google");
  EXPECT_THAT(TakeHeard(), ElementsAre("not linked google ID_ZENTRO_ERROR_LINK_NOT_SIGNED_IN"));
  ASSERT_TRUE(Login());
  TakeHeard();

  // The failures come first because they must leave "device" as the session's authenticator, which
  // each round checks at its start. The first error names the situation but lacks the
  // `already_linked` flag, so it is heard as an ordinary failure.
  const std::pair<std::string, std::string> cases[] = {
      {R"({"err":"ID_ZENTRO_ERROR_LINK_ALREADY_LINKED","result":{"fatal":false}})",
       "not linked google ID_ZENTRO_ERROR_LINK_ALREADY_LINKED"},
      {R"({"err":"^Taken","result":{"fatal":false,"already_linked":true}})", "already linked google"},
      {R"({"result":{"stoken":"TOKEN-2","auth_data":{"id":"g1"},"user":{"uid":"1002"}}})", "linked google"},
  };
  for (const auto& [reply, heard] : cases) {
    EXPECT_EQ(logins->AuthenticatorName(), "device");
    ReplyText("/account/link", reply);
    logins->Link("google");
    ASSERT_TRUE(RunUntilHeard(1));
    EXPECT_THAT(TakeHeard(), ElementsAre(heard));
  }
  EXPECT_EQ(logins->AuthenticatorName(), "google");
  EXPECT_EQ(logins->AuthData()->Id(), "g1");
  EXPECT_EQ(logins->LocalUserId().Value(), 1002);

  TakeCalls();
  // No authenticator is called "apple", so the second identity is left out of the result.
  ReplyJson("/account",
            R"([{"authenticator":"device","auth_data":{"id":"d1"}},{"authenticator":"apple","auth_data":{}}])");
  std::vector<std::string> ids;
  logins->GetLinkedAccounts([&](const std::string&, const auto& identities) {
    for (const auto& identity : identities) ids.push_back(identity->Id());
  });
  ASSERT_TRUE(Until(world, [&] { return !ids.empty(); }));
  EXPECT_THAT(ids, ElementsAre("d1"));
  // The reply to the link contained a new token, and later requests must use it instead of
  // "TOKEN-1".
  EXPECT_EQ(TakeCalls().front().query["stoken"].Text(), "TOKEN-2");
}

TEST_F(LoginTest, OneIdentityCanHaveSeveralPlayers) {
  std::vector<std::string> said;
  const auto done = [&](const std::string& error) { said.push_back(error.empty() ? "done" : error); };
  // Without a session this fails within the call, before any frame runs.
  logins->AddUid(done);
  EXPECT_THAT(said, ElementsAre("ID_ZENTRO_ERROR_NO_LOGGED_IN"));
  ASSERT_TRUE(Login());
  TakeCalls();
  TakeHeard();

  ReplyJson("/auth/users/list",
            R"({"accounts":[{"user":{"uid":"7"},"auth":{"device":{"id":"d1"},"apple":{"id":"a1"}}}]})");
  logins->ListUids([&](const std::string&, const std::vector<Account>& accounts) {
    ASSERT_EQ(accounts.size(), 1u);
    EXPECT_EQ(accounts[0].User->Id.Value(), 7);
    // Of the two identities in the reply, only "device" has an authenticator here.
    EXPECT_EQ(accounts[0].Authenticators.size(), 1u);
    const AuthData& device = *accounts[0].GetAuthData("device");
    // Compares with a second object made from the same data, so equality must depend on the
    // content and not on the address.
    EXPECT_TRUE(device == *device.Authenticator().GetAuthData(Json::Table({{"id", "d1"}})));
    said.push_back("listed");
  });
  ReplyJson("/auth/users/switch", R"({"disconnect":true})");
  // Sent while the list is still pending. The order of `said` below shows that both are answered
  // in turn.
  logins->SwitchUid(Id(7), done);
  ASSERT_TRUE(Until(world, [&] { return said.size() == 3; }));
  EXPECT_THAT(said, ElementsAre(_, "listed", "done"));
  // Ending the session at the backend's request isn't a logout, so the error differs from the one
  // that Logout gives.
  EXPECT_THAT(TakeHeard(), ElementsAre("disconnected ID_ZENTRO_ERROR_ZENTRO_DISCONNECTED"));
  const std::vector<Call> calls = TakeCalls();
  // The list sends the credentials in its query, with their path as the key, while the switch
  // sends its target in the body.
  EXPECT_EQ(calls[0].query["credentials.udid"].Text(), Device::UniqueIdentifier());
  EXPECT_EQ(calls[1].body["target"].Text(), "7");
}

TEST_F(LoginTest, NamesMayEndInANumber) {
  ReplyJson("/account/data", R"({"usernames":{"assign_unique":true,"seperator_token":"·"}})");
  // The separator comes with the session's data, so before the first login a name is returned
  // unchanged.
  EXPECT_EQ(logins->GetShortName("Zoë·12"), "Zoë·12");
  ASSERT_TRUE(Login());
  // The rows give a name, its short form and its postfix. The second one must be cut at the last
  // separator, and the third one contains no complete separator, so the whole name appears in both
  // results.
  const std::array<std::string, 3> cases[] = {// ª begins with the separator's first byte.
                                              {"Zoë·12", "Zoë", "·12"},
                                              {"a·b·3", "a·b", "·3"},
                                              {"5ª", "5ª", "·5ª"}};
  for (const auto& [name, shortName, postfix] : cases) {
    EXPECT_EQ(logins->GetShortName(name), shortName);
    EXPECT_EQ(logins->GetNamePostfix(name, /*includeSeperator=*/true), postfix);
  }

  std::vector<std::string> said;
  const auto done = [&](const std::string& error) { said.push_back(error); };
  ReplyJson("/account/name", R"({"user":{"uid":"1001","name":"Ada·7"}})");
  logins->SetName("Ada", /*assignUnique=*/true, done);
  ASSERT_TRUE(Until(world, [&] { return said.size() == 1; }));
  EXPECT_EQ(logins->LocalUser()->ShortName(), "Ada");
  logins->SetName("Bea", /*assignUnique=*/true, done);
  // The logout overtakes the reply. The callback must still run, but with an error, since there is
  // no player left to rename.
  hub->Logout();
  ASSERT_TRUE(Until(world, [&] { return said.size() == 2; }));
  EXPECT_THAT(said, ElementsAre("", "ID_ZENTRO_ERROR_UNKNOWN"));

  ReplyJson("/account/data", R"({"usernames":{"assign_unique":true,"seperator_token":"##"}})");
  ASSERT_TRUE(Login());
  // A single "#" is not a separator here, so the cut is at "##" and the first "#" stays in the
  // name.
  EXPECT_EQ(logins->GetShortName("Bob#1##12"), "Bob#1");
  EXPECT_EQ(logins->GetNamePostfix("Bob#1##12", /*includeSeperator=*/true), "##12");
}

TEST_F(LoginTest, BackendCanEndTheSession) {
  const std::string unknown = Localizer::GetString("ID_ZENTRO_ERROR_UNKNOWN");
  // A known identifier and a text that begins with "^" reach the listener unchanged. An identifier
  // without a translation, or no reason at all, is replaced by the translated text for an unknown
  // error.
  const std::pair<Json, std::string> cases[] = {{"ID_ZENTRO_ERROR_DUPLICATE_LOGIN", "ID_ZENTRO_ERROR_DUPLICATE_LOGIN"},
                                                {"^Good night", "^Good night"},
                                                {"ID_NOT_IN_ANY_TABLE", unknown},
                                                {{}, unknown}};
  for (const auto& [reason, heard] : cases) {
    ASSERT_TRUE(Login());
    TakeHeard();
    logins->Async("other", reason);
    logins->Async("LOGOUT", reason);
    EXPECT_THAT(TakeHeard(), ElementsAre("disconnected " + heard));
    EXPECT_EQ(logins->LoginState(), LoginState::Disconnected);
  }
}

TEST_F(LoginTest, AnnouncesMaintenance) {
  ASSERT_TRUE(Login());
  TakeHeard();
  // The rows build on each other, as the listener hears only changes. The second repeats the
  // state, so only the message returns to its default. The third doesn't mention maintenance,
  // which leaves it on: otherwise "no maintenance" would be heard there and not in the fourth.
  const std::array<std::string, 3> cases[] = {
      {R"({"soft_maintenance":true,"soft_maintenance_msg":"^Soon"})", "maintenance", "^Soon"},
      {R"({"soft_maintenance":true})", "", "default"},
      {R"({"other":1})", "", "default"},
      {R"({"soft_maintenance":false})", "no maintenance", "default"}};
  for (const auto& [versions, heard, message] : cases) {
    // The versions accompany the reply to an unrelated request. CheckName only serves to fetch
    // them.
    ReplyText("/account/check-name", R"({"result":{},"ver":)" + versions + "}");
    bool isDone = false;
    logins->CheckName("Ada", [&](const std::string&) { isDone = true; });
    ASSERT_TRUE(Until(world, [&] { return isDone; }));
    EXPECT_EQ(TakeHeard(), heard.empty() ? std::vector<std::string>() : std::vector{heard});
    EXPECT_EQ(logins->SoftMaintenanceMsg(), message);
  }
}

// Uses all managers, the push socket, and a backend that checks requests.
TEST(LoginTimeTest, LoginNeedsLittleProcessorTime) {
  engine::World world;
  const standins::Backend backend;
  Config config;
  config.ApiEndpoint = backend.Url();
  config.ApiKey = Key(BuildConstants::ZentroApiKey());
  Hub& hub = Hub::Create(config);
  const std::clock_t start = std::clock();  // processor time, which does not depend on other load
  hub.Login();
  EXPECT_TRUE(Until(world, [&] { return hub.IsConnected(); }));
  // The clock counts the whole process, so work on other threads is included in the limit.
  EXPECT_LT(std::clock() - start, 5 * CLOCKS_PER_SEC) << "a login must take less than 5 s of processor time";
}

// A login needs the push socket to complete. If its address doesn't work, the client requests a new one.
TEST(LoginTimeTest, RecoversFromAWrongPushAddress) {
  engine::World world;
  standins::Backend backend;
  // Replaces the reply to /account/data with one whose push address points to port 1 of this
  // computer. The hub can only become connected if the client gives up this address and obtains
  // another.
  backend.AddFault(
      {.route = "/account/data",
       .reply = engine::Json::Table({{"result", JSON::Parse(R"({"push":{"websocket":"ws://127.0.0.1:1/"}})")}})});
  Config config;
  config.ApiEndpoint = backend.Url();
  config.ApiKey = Key(BuildConstants::ZentroApiKey());
  Hub& hub = Hub::Create(config);
  const engine::time::FixedStep step{0.02f};
  hub.Login();
  EXPECT_TRUE(Until(world, [&] { return hub.IsConnected(); }));
}

}  // namespace
}  // namespace Hux::Zentro
