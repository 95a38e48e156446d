/*
 * Tests the authenticators and managers of the outside services against fakes that append each
 * call to one shared text. A test installs its fakes, signs in or logs in, and compares the text,
 * which shows both which calls were made and in what order. Taking the text empties it for the
 * next step. Facebook and Google sign-ins answer within the call, Game Center answers through
 * messages that the test posts to the scene, and Google's reports stay open until the test
 * finishes them.
 */
#include "client/sdk/login/ExternalServices.h"

#include "client/core/text/Localizer.h"
#include "client/sdk/events/StatsManager.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/login/AppleAuthenticator.h"
#include "client/sdk/login/FacebookAuthenticator.h"
#include "client/sdk/login/FacebookManager.h"
#include "client/sdk/login/GameCenterAuthenticator.h"
#include "client/sdk/login/GameCenterManager.h"
#include "client/sdk/login/GoogleAuthenticator.h"
#include "client/sdk/login/GooglePlayGamesManager.h"
#include "client/sdk/login/TosManager.h"
#include "engine/platform/Preferences.h"

namespace Hux::Zentro {
namespace {

std::string calls;  // the calls that the services received, each followed by a space

struct Facebook : FacebookService {
  // Puts the wanted id second, so that "init1" in the log proves that it was looked up; the
  // default selection would give "init0".
  Facebook() { settings.appIds = {"other", "game"}; }
  void Initialize(Action<> done) override { Heard("init" + std::to_string(settings.selectedApp), done); }
  bool IsLoggedIn() const override { return isLoggedIn; }
  std::string AccessToken() const override { return "token"; }
  void Login(const std::vector<std::string>& permissions, Action<const std::string&> done) override {
    // Changes the state before calling back, because a refusal is recognized by an empty error
    // together with a player who is still not logged in.
    isLoggedIn = agrees;
    Heard("login:" + permissions.at(0), [&] { done(error); });
  }
  void Get(const std::string&, Action<const std::string&, const std::string&> done) override {
    Heard("me", [&] { done("", me); });
  }
  // Logs the call before answering, since the answer may trigger further calls, which must come
  // later in the text.
  static void Heard(const std::string& call, const Action<>& done) {
    calls += call + " ";
    done();
  }
  bool isLoggedIn = false, agrees = true;
  // Grants the email permission only, so asking for "friends" finds one missing. The age of 20.6
  // must reach the marketing profile as 21.
  std::string error, me = R"({"id":"5","first_name":"Ada","email":"a@b.c","permissions":{"email":1},)"
                          R"("age_range":{"min":20.6}})";
};

struct Google : GooglePlayGamesService {
  bool IsAvailable() const override { return true; }
  bool IsAuthenticated() const override { return isSignedIn; }
  void Authenticate(bool silent, Action<bool> done) override {
    calls += silent ? "silent " : "ask ";
    isSignedIn = agrees;
    done(agrees);
  }
  void GetServerAuthCode(Action<const std::string&> done) override { done(code); }
  std::string UserDisplayName() const override { return " Ada King Lovelace "; }
  std::string UserEmail() const override { return "ada@b.c"; }
  void ReportProgress(const std::string& id, double percent, Action<> done) override {
    Report(fmt::format("{}:{}% ", id, percent), done);
  }
  void ReportScore(const std::string& id, std::int64_t score, Action<> done) override {
    Report(fmt::format("{}:{} ", id, score), done);
  }
  // Keeps the callback instead of calling it, so that a test decides when a report is done. A
  // further report would replace it.
  void Report(const std::string& call, const Action<>& done) {
    calls += call;
    reported = done;
  }
  bool isSignedIn = false, agrees = true;
  std::string code = "code";
  Action<> reported;
};

struct GameCenter : GameCenterService {
  bool IsAvailable() const override { return true; }
  // Gives no answer by itself; the test posts it as a message to "gc_authenticator".
  void Authenticate() override { calls += "ask "; }
  std::string LocalPlayerId() const override { return "somebody"; }
};

struct Profile : MarketingProfile {
  void SetFirstName(const std::string& name) override { calls += "first=" + name + " "; }
  void SetLastName(const std::string& name) override { calls += "last=" + name + " "; }
  void SetEmail(const std::string& email) override { calls += "email=" + email + " "; }
  void SetEmailSubscription(bool isSubscribed) override { calls += isSubscribed ? "mail " : "nomail "; }
  void SetCustomAttribute(const std::string& name, const engine::Json&) override { calls += name + " "; }
  void SetFacebookData(const FacebookData& data) override { calls += "facebook=" + data.id + data.email + " "; }
};

struct SignInTest : FixedRepliesTest {
  SignInTest() : hub(Hub::Create(config)) {
    // Refusals and similar choices outlast an authenticator, so each test starts and ends without
    // stored preferences.
    engine::preferences::DeleteAll();
    hub.TosManager = hub.AddManager<TosManager>();
    hub.GooglePlayGamesManager = hub.AddManager<GooglePlayGamesManager>();
    MarketingProfile::Install(std::make_unique<Profile>());
    calls.clear();
  }
  ~SignInTest() override {
    // Puts back the base classes, which do nothing, because an installed service would otherwise
    // stay in use for later tests.
    FacebookService::Install(std::make_unique<FacebookService>());
    GooglePlayGamesService::Install(std::make_unique<GooglePlayGamesService>());
    GameCenterService::Install(std::make_unique<GameCenterService>());
    MarketingProfile::Install(std::make_unique<MarketingProfile>());
    engine::preferences::DeleteAll();
  }
  template <class Mine, class Service>
  static Mine& Use() {
    auto service = std::make_unique<Mine>();
    // Taken before the move, which leaves `service` null. The reference must not be used once
    // another implementation is installed.
    Mine& used = *service;
    Service::Install(std::move(service));
    return used;
  }
  static std::string TakeCalls() { return std::exchange(calls, {}); }

  // Returns "closed" if the service is disabled, "nobody" if nobody signs in, an error, or the credentials.
  static std::string SignIn(Authenticator& authenticator, bool silent, const Json& initData) {
    // Also remains if a callback never comes. The callbacks write to this local variable, so the
    // services used here must answer before the method returns.
    std::string result = "closed";
    authenticator.Init(initData, [&](const std::string&, bool isOpen) {
      if (!isOpen) return;
      authenticator.Authenticate(silent, [&](const std::string& error, const Json& credentials) {
        result = !error.empty() ? error : credentials.IsNull() ? "nobody" : credentials.ToText();
      });
    });
    return result;
  }

  Hub& hub;
};

TEST_F(SignInTest, DeviceSignsInWithoutOtherServices) {
  Login();
  std::string open;
  for (const Authenticator* authenticator : hub.LoginManager->Authenticators()) open += authenticator->Name() + " ";
  // Facebook counts as open even before it is enabled: signing in then yields "nobody", not
  // "closed". Services that report themselves as unavailable are left out.
  EXPECT_EQ(open, "device facebook ");
  EXPECT_EQ(hub.LoginManager->AuthenticatorName(), "device");
}

TEST_F(SignInTest, FacebookAsksOnlyWhenNeeded) {
  constexpr const char* kSignedIn = R"({"access_token":"token"})";
  // The log names the first permission requested, which is email even when the scope is "friends".
  // In that case "me" comes twice: first to find out that the permission is missing, then again
  // after the login.
  const struct {
    const char* name;
    bool isEnabled = true, silent = false, isKnown = false;
    const char *scope = "email", *error = "";
    bool agrees = true;
    const char *result, *calls = "";
  } cases[] = {
      {.name = "not offered yet", .isEnabled = false, .isKnown = true, .result = "nobody"},
      {.name = "silent", .silent = true, .result = "nobody", .calls = "init1 "},
      {.name = "silent and known", .silent = true, .isKnown = true, .result = kSignedIn, .calls = "init1 me "},
      {.name = "agrees", .result = kSignedIn, .calls = "init1 login:email me "},
      {.name = "does not want to", .agrees = false, .result = "nobody", .calls = "init1 login:email "},
      {.name = "fails", .error = "no net", .agrees = false, .result = "Not now: no net", .calls = "init1 login:email "},
      {.name = "known", .isKnown = true, .result = kSignedIn, .calls = "init1 me "},
      {.name = "must allow more",
       .isKnown = true,
       .scope = "friends",
       .result = kSignedIn,
       .calls = "init1 me login:email me "},
  };
  Localizer::LoadCSV(engine::AsBytes("ID_ZENTRO_ERROR_FACEBOOK_LOGIN,Not now: {error}"));
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    engine::preferences::DeleteAll();
    // Starts each case with a new manager, so that the initialization is repeated and "init1" is
    // expected wherever Facebook is enabled.
    hub.FacebookManager = hub.AddManager<FacebookManager>();
    Facebook& facebook = Use<Facebook, FacebookService>();
    facebook.isLoggedIn = c.isKnown;
    facebook.error = c.error;
    facebook.agrees = c.agrees;
    if (c.isEnabled) FacebookAuthenticator::Enable();
    FacebookAuthenticator authenticator;
    EXPECT_EQ(SignIn(authenticator, c.silent, Json::Table({{"appId", "game"}, {"scope", Json::List({c.scope})}})),
              c.result);
    EXPECT_EQ(TakeCalls(), c.calls);
  }
  // Texts are shared by all tests, and others expect bare ids such as ID_UI_SERVER_CANNOT_CONNECT.
  Localizer::Clear();
}

TEST_F(SignInTest, GoogleDoesNotAskAgainAfterARefusal) {
  const std::string credentials = R"({"sdk":"0.9.39a","oauth2":true,"authCode":"code"})";
  Google& google = Use<Google, GooglePlayGamesService>();
  const auto signIn = [](bool silent, const Json& initData = {}) {
    // Uses a new authenticator for each attempt, so a refusal can only be remembered outside of
    // it.
    GoogleAuthenticator authenticator;
    const std::string result = SignIn(authenticator, silent, initData);
    return result + " " + TakeCalls();
  };
  EXPECT_EQ(signIn(true, Json::Table({{"enabled", false}})), "closed ");
  google.agrees = false;
  // Even a silent attempt asks the player the first time. The refusal is then remembered, and the
  // next one makes no call at all.
  EXPECT_EQ(signIn(true), "nobody ask ");
  EXPECT_EQ(signIn(true), "nobody ");
  GoogleAuthenticator::Cancelled.Set(false);  // as the account screen does
  google.agrees = true;
  EXPECT_EQ(signIn(false), credentials + " ask ");
  google.isSignedIn = false;
  // After an earlier success, a silent attempt no longer asks, although the player is signed out
  // again.
  EXPECT_EQ(signIn(true), credentials + " silent ");
  google.code = "";
  // The player is still signed in, hence no call, but without an auth code there are no
  // credentials to send.
  EXPECT_EQ(signIn(true), "nobody ");
  // Closes the service even for an attempt that may ask the player.
  GoogleAuthenticator::Skip.Set(true);
  EXPECT_EQ(signIn(false), "closed ");

  GoogleAuthenticator::Skip.Set(false);
  GooglePlayGamesService::Install(std::make_unique<GooglePlayGamesService>());
  EXPECT_EQ(signIn(false), "closed ") << "without Google's service, signing in must end immediately";
}

TEST_F(SignInTest, ReportsOnlyLatestScoresOneByOne) {
  Google& google = Use<Google, GooglePlayGamesService>();
  GooglePlayGamesManager& games = *hub.GooglePlayGamesManager;
  const auto run = [&](int frames) {  // each takes a tenth of a second
    for (; frames > 0; --frames) {
      world.RunFrame();
      games.Update();
    }
    return TakeCalls();
  };
  games.Connect();
  // Reports for the same leaderboard replace each other while they wait: the last score, 7, is
  // sent, not the highest, 9.
  for (const int score : {3, 9, 7}) games.ReportScore("best", score);
  games.ReportScore("other", 1);
  // Limited to 100 percent when it is sent. It also goes out before the scores, although it was
  // added last.
  games.ReportProgress("won", 150);
  EXPECT_EQ(run(20), "") << "nothing must be reported while the player is signed out";
  google.isSignedIn = true;
  // Signing in does not release the reports at once; nothing may be sent within the first 0.4
  // seconds.
  EXPECT_EQ(run(4), "");
  EXPECT_EQ(run(10), "won:100% ") << "the next report must wait until this one is done";
  google.reported();
  EXPECT_EQ(run(10), "best:7 ");
  google.reported();
  // Two seconds are 20 frames, so 19 frames must stay silent, and the report comes in the frames
  // after them.
  games.Delay(2);
  EXPECT_EQ(run(19), "");
  EXPECT_EQ(run(10), "other:1 ");
}

TEST_F(SignInTest, StatsAndGoalsAreReported) {
  Google& google = Use<Google, GooglePlayGamesService>();
  google.isSignedIn = true;
  StatsManager& stats = *hub.AddManager<StatsManager>();
  const auto reports = [&] {
    for (int frame = 0; frame < 30; ++frame) {
      world.RunFrame();
      // Empties the stored callback before calling it, so that each report is finished once and
      // the next can follow.
      if (const Action<> done = std::exchange(google.reported, {})) done();
    }
    return TakeCalls();
  };
  // Only entries with a "google" id are reported: battles goes out as "most:7", while hidden has
  // no such id and is left out.
  loginData.Set("gamestats", JSON::Parse(R"({
      "setData": {"a": {"sid": "battles", "google": "most"}, "b": {"sid": "hidden"},
                  "c": {"sid": "share", "google": "best", "dataType": "float"}},
      "achievementData": {"a": {"aid": "first", "google": "won"}, "b": {"aid": "second"}},
      "userstats": {"battles": 7, "hidden": 8, "share": 9.5}})"));
  Login();
  EXPECT_EQ(reports(), "most:7 best:0 ");
  // Of the three goals, just the first is sent: the second has no Google id, and the third is not
  // in the achievement data.
  stats.Async("achievements-updated", JSON::Parse(R"({"result": {"first": 40, "second": 50, "unknown": 60}})"));
  EXPECT_EQ(reports(), "won:40% ");
}

TEST_F(SignInTest, MarketingProfileNeedsConsentAndIsFilledOnce) {
  Google& google = Use<Google, GooglePlayGamesService>();
  Facebook& facebook = Use<Facebook, FacebookService>();
  google.isSignedIn = facebook.isLoggedIn = true;
  FacebookAuthenticator::Enable();
  // The manager must know its app before it can fetch the player's data; the result does not
  // matter here.
  hub.FacebookManager->InitializeSDK(Json::Table({{"appId", "game"}}), [](const std::string&, bool) {});
  const auto update = [&](IUseAppboy& account) {
    // Discards calls made earlier, for example during the login, so that only those of the update
    // are returned.
    TakeCalls();
    account.MaybeUpdateAppboy();
    return TakeCalls();
  };
  Login();
  EXPECT_EQ(update(*hub.FacebookManager) + update(*hub.GooglePlayGamesManager), "");

  // The consent arrives with the login data, so it takes effect only after another login.
  loginData.Set("tos", Json::Table({{"email_optin", true}}));
  Login();
  // The display name is trimmed and split at its last space: "Ada King" and "Lovelace".
  EXPECT_EQ(update(*hub.GooglePlayGamesManager), "first=Ada King last=Lovelace email=ada@b.c mail ");
  EXPECT_EQ(update(*hub.GooglePlayGamesManager), "");
  hub.GooglePlayGamesManager->MaybeClearAppboy();
  EXPECT_EQ(TakeCalls(), "nomail ");

  facebook.isLoggedIn = false;
  EXPECT_EQ(update(*hub.FacebookManager), "") << "an account that is signed out must not be passed on";
  facebook.isLoggedIn = true;
  EXPECT_EQ(update(*hub.FacebookManager), "first=Ada email=a@b.c age_min_21 facebook=5a@b.c mail ");
  EXPECT_EQ(update(*hub.GooglePlayGamesManager), "") << "Google's data must not replace that of Facebook";
  hub.FacebookManager->MaybeClearAppboy();
  // Clearing keeps the id but removes the email from the Facebook data, and then unsubscribes.
  EXPECT_EQ(TakeCalls(), "facebook=5 nomail ");
  FacebookManager::BrazeLinked.Set(true);
  // A new manager has not fetched any player, so the id is empty, but the stored flag alone is
  // enough to make it clear the profile.
  FacebookManager().MaybeClearAppboy();
  EXPECT_EQ(TakeCalls(), "facebook= nomail ") << "a link made in an earlier run of the game must be cleared, too";
}

TEST_F(SignInTest, AnotherGameCenterPlayerEndsTheSession) {
  Use<GameCenter, GameCenterService>();
  GameCenterAuthenticator::Cancelled.Set(true);  // otherwise the login would wait for the player
  Login();
  Authenticator& gameCenter = *hub.LoginManager->GetAuthenticator(GameCenterAuthenticator::AuthName);
  std::string result;
  const auto authenticate = [&] {
    gameCenter.Authenticate(/*silent=*/false,
                            [&](const std::string& error, const Json& player) { result += error + player.ToText(); });
  };
  const auto answerTo = [&](const char* message, const char* text) {
    world.PostMessage("gc_authenticator", message, text);
    world.RunFrame();
    return std::exchange(result, {});
  };
  authenticate();
  // The service's own text "why" is replaced by a general error id; "null" is the missing player.
  EXPECT_EQ(answerTo("OnAuthenticateError", "why"), "ID_UI_SERVER_CANNOT_CONNECTnull");
  authenticate();
  // An empty error means that nobody signed in, which is not reported as a failure.
  EXPECT_EQ(answerTo("OnAuthenticateError", ""), "null");
  authenticate();
  EXPECT_EQ(answerTo("OnAuthenticate", R"({"id":"G1"})"), R"({"id":"G1"})");
  EXPECT_EQ(TakeCalls(), "ask ask ask ");

  // No attempt is waiting now, so these messages tell of a change of player. The same id, G1,
  // keeps the session; G2 ends it.
  answerTo("OnAuthenticate", R"({"id":"G1"})");
  EXPECT_TRUE(hub.IsConnected());
  answerTo("OnAuthenticate", R"({"id":"G2"})");
  EXPECT_FALSE(hub.IsConnected());
}

TEST_F(SignInTest, GameCenterSendsLeaderboardTitles) {
  GameCenterManager& manager = *hub.AddManager<GameCenterManager>();
  std::string titles;
  manager.GetLeaderboardTitle(
      [&](const std::string& id, const std::string& title) { titles += id + "=" + title + " "; });
  // Empty parts are dropped, and exactly an id and a title must remain. Thus ";a;;Last;" gives
  // a=Last, while "a" and "a;b;c" are ignored.
  for (const char* text : {"a;Best", "a", "a;b;c", ";a;;Last;"}) {
    world.PostMessage("gc_callbacks", "OnLeaderboardTitle", text);
  }
  world.RunFrame();
  EXPECT_EQ(titles, "a=Best a=Last ");
}

TEST_F(SignInTest, IdentitiesHaveNameAndEmail) {
  Localizer::LoadCSV(engine::AsBytes("ID_ZENTRO_GUEST_ACCOUNT_NAME,Guest"));
  // Shows what stands in for a missing name: Google uses the email address, Apple the guest name.
  // Game Center never gives an email address, even if the record has one.
  const struct {
    AuthenticatorType make;
    const char *data, *name, *email;
  } cases[] = {
      {CreateAuthenticator<FacebookAuthenticator>, R"({"first_name":"Ada","last_name":"King","email":"e"})", "Ada King",
       "e"},
      {CreateAuthenticator<GoogleAuthenticator>, R"({"displayName":"Ada","email":"e"})", "Ada", "e"},
      {CreateAuthenticator<GoogleAuthenticator>, R"({"email":"e"})", "e", "e"},
      {CreateAuthenticator<GameCenterAuthenticator>, R"({"alias":"Ada","email":"e"})", "Ada", ""},
      {CreateAuthenticator<AppleAuthenticator>, R"({"name":"Ada","email":"e"})", "Ada", "e"},
      {CreateAuthenticator<AppleAuthenticator>, "{}", "Guest", ""},
  };
  for (const auto& c : cases) {
    const auto authenticator = c.make();
    const auto identity = authenticator->GetAuthData(Json::Table({{"id", "1"}, {"data", JSON::Parse(c.data)}}));
    EXPECT_EQ(identity->Name(), c.name);
    EXPECT_EQ(identity->Email(), c.email);
  }
  Localizer::Clear();
}

}  // namespace
}  // namespace Hux::Zentro
