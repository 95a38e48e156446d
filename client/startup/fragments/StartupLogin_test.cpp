#include "client/core/data/JSON.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/sdk/odr/ODRManager.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/session/NoxCriticalError.h"
#include "client/startup/cinematics/CinematicStore.h"
#include "client/startup/fragments/StartFrag_CheckClientVersion.h"
#include "client/startup/fragments/StartFrag_StartSession.h"
#include "client/startup/fragments/StartFrag_ZentroLogin.h"
#include "client/startup/fragments/StartFrags_Content.h"
#include "client/startup/fragments/StartFrags_Movie.h"
#include "client/startup/MovieCog.h"
#include "client/startup/ProgressCog.h"
#include "client/startup/StartupTest.h"
#include "client/ui/widgets/UIUtils.h"
#include "engine/core/Screen.h"
#include "engine/platform/Preferences.h"
#include "standins/backend/Backend.h"

namespace WylApp {
namespace {

struct StartupLoginTest : StartupTest {
  // The member `backend` is constructed before this body runs, so its URL is ready, and the
  // endpoint is set before a test begins its first step.
  StartupLoginTest() { NetZentroFusionCog::GetInstance()->SetServerEndpoint(backend.Url()); }

  // Compares the whole path, so "/auth/prelogin" is not counted as "/auth/login".
  int CountCalls(std::string_view path) const {
    const engine::Json calls = backend.Calls();
    return static_cast<int>(
        std::ranges::count_if(calls.Items(), [&](const engine::Json& call) { return call["path"].Text() == path; }));
  }

  // Needs a notice on the screen, since the instance is dereferenced unchecked. Tests wait for one
  // with Until first.
  static std::string Notice() {
    return Hux::UIUtils::GetLabelContents(&NoxCriticalError::Instance()->Owner(), "MessageText");
  }
  // Sends the click straight to the button, without going through touch input. Needs a notice on
  // the screen, as Notice does.
  static void TapNotice() {
    Hux::Util::GetObjectExactMatch(&NoxCriticalError::Instance()->Owner(), "LeftButton")->Send("OnClick");
  }

  standins::Backend backend;
};

TEST_F(StartupLoginTest, LoginIsRetriedDuringMaintenance) {
  backend.AddFault(
      {.route = "/auth/login", .times = 2, .reply = Hux::JSON::Parse(R"({"err":"ID_ZENTRO_ERROR_MAINTENANCE"})")});
  Begin<StartFrag_ZentroLogin, StartFrag_StartSession>();
  ASSERT_TRUE(Until([] { return Shown("maintanance_mode_pre"); }));
  const float began = engine::time::Game();
  ASSERT_TRUE(HasCompleted());
  // The clock starts when the maintenance screen is first seen, so the span covers the waits after
  // both failed logins. With the login that succeeds, that makes the three calls expected below.
  EXPECT_GT(engine::time::Game() - began, 19);
  // Gives the screen one more frame to go away after the sequence has completed.
  game.RunFrames(1);
  EXPECT_FALSE(Shown("maintanance_mode_pre"));
  EXPECT_EQ(CountCalls("/auth/login"), 3);
}

TEST_F(StartupLoginTest, AdjustDoesNotGetThePlayersId) {
  Begin<StartFrag_ZentroLogin, StartFrag_StartSession>();
  ASSERT_TRUE(HasCompleted());
  EXPECT_EQ(engine::preferences::Text("adjust.uid"), "") << "the player's id must not be given to Adjust";
}

TEST_F(StartupLoginTest, VersionCheckStopsStartupOnlyForMaintenance) {
  // The switch is static and outlives the test, so the last line turns it off for the tests that
  // follow. The checks in between are EXPECTs, which do not return early, so that line is reached
  // even if one fails.
  StartFrag_CheckClientVersion::ENABLE_VERSION_CHECK = true;
  backend.AddFault({.route = "/", .status = 500});
  Begin<StartFrag_CheckClientVersion>();
  EXPECT_TRUE(HasCompleted());
  backend.AddFault({.route = "/", .reply = Hux::JSON::Parse(R"({"mode": "maintenance"})")});
  Begin<StartFrag_CheckClientVersion>();
  EXPECT_TRUE(Until([] { return NoxCriticalError::Instance(); }));
  // Maintenance holds the sequence at this step: it has neither completed nor ended. The error 500
  // above let it complete.
  EXPECT_TRUE(StartupSequencer::GetInstance()->IsSequenceRunning());
  StartFrag_CheckClientVersion::ENABLE_VERSION_CHECK = false;
}

TEST_F(StartupLoginTest, FailedLoginWaitsForPlayerToRetry) {
  backend.AddFault({.route = "/auth/login", .reply = Hux::JSON::Parse(R"({"err":"^The moon is in the way."})")});
  Begin<StartFrag_ZentroLogin>();
  ASSERT_TRUE(Until([] { return NoxCriticalError::Instance(); }));
  // Leaves time for an automatic retry. The count of one call below shows that none is made until
  // the player taps.
  game.RunSeconds(1);
  EXPECT_EQ(Notice(), Hux::Localizer::GetString("ID_FATAL_LOGINRETRY_MESSAGE"));
  EXPECT_EQ(CountCalls("/auth/login"), 1);
  TapNotice();
  EXPECT_TRUE(HasCompleted());
}

TEST_F(StartupLoginTest, OutdatedGameIsNotAskedToRetry) {
  // Here the request before the login fails, and its reply carries a store address. The notice
  // must then ask for an update and not offer another try, as in the test above.
  backend.AddFault(
      {.route = "/auth/prelogin", .reply = Hux::JSON::Parse(R"({"err":"^Old","result":{"url":"https://store"}})")});
  Begin<StartFrag_ZentroLogin>();
  ASSERT_TRUE(Until([] { return NoxCriticalError::Instance(); }));
  game.RunSeconds(1);
  EXPECT_EQ(Notice(), Hux::Localizer::GetString("ID_FATAL_UPDATE_REQUIRED_MESSAGE"));
}

// Some proxies let no WebSockets through.
TEST_F(StartupLoginTest, PlayerIsToldWhilePushSocketStaysClosed) {
  const std::string notConnected = Hux::Localizer::GetString("ID_ZENTRO_ERROR_NOT_CONNECTED");
  // So many refusals that the socket stays closed until the test itself removes the rest.
  backend.AddFault({.route = "/push", .times = 1000, .status = 403});
  Begin<StartFrag_ZentroLogin>();
  ASSERT_TRUE(Until([] { return NoxCriticalError::Instance(); }));
  EXPECT_EQ(Notice(), notConnected);
  TapNotice();
  // After the tap the game keeps trying quietly: no notice for 25 seconds, then the same one
  // again.
  game.RunSeconds(25);
  EXPECT_FALSE(NoxCriticalError::Instance()) << "the player is told again too early";
  ASSERT_TRUE(Until([] { return NoxCriticalError::Instance(); }));
  EXPECT_EQ(Notice(), notConnected);
  // Uses up the remaining refusals, so that the next attempt to connect gets through.
  while (backend.TakeFault("/push")) {
  }
  ASSERT_TRUE(HasCompleted());
  EXPECT_FALSE(NoxCriticalError::Instance());
  // The socket recovers within the same login, without a second request.
  EXPECT_EQ(CountCalls("/auth/login"), 1);
}

TEST_F(StartupLoginTest, DownloadKeepsDisplayOnOnlyDuringStartup) {
  Begin<StartFrag_ZentroLogin, StartFrag_StartSession>();
  ASSERT_TRUE(HasCompleted());
  const char* const builds = R"({"build": [{"manifest": [{"name": "toc", "url": "http://127.0.0.1:1/toc.zip"}]}]})";
  Hux::Zentro::ODRManager::Instance()->OnData(Hux::JSON::Parse(builds), [](bool) {});
  // Starts from the system's setting, so that both the change during the download and the return
  // to it can be seen.
  engine::screen::SetSleepTimeout(engine::screen::kSystemSleep);
  Begin<StartFrag_DownloadOdr>();
  EXPECT_TRUE(Until([] { return engine::screen::SleepTimeout() == engine::screen::kNeverSleep; }));
  ASSERT_TRUE(HasCompleted());
  game.RunFrames(1);
  EXPECT_EQ(engine::screen::SleepTimeout(), engine::screen::kSystemSleep);
}

TEST_F(StartupLoginTest, LoadingScreenShowsAccountAndCanSwitchIt) {
  Begin<StartFrag_ZentroLogin>();
  ASSERT_TRUE(HasCompleted());
  Dispatch(ProgressShowLoadingBarScreen());
  Settle();
  game.RunSeconds(0.5f);
  const engine::Ref<engine::SceneObject> screen = windows->Peek(Layer("Popup"))->screenObject;
  const auto* user = Hux::Zentro::Hub::Instance()->LoginManager->LocalUser();
  EXPECT_EQ(Hux::UIUtils::GetLabelContents(screen, "Label_Name"), user->Name);
  EXPECT_EQ(Hux::UIUtils::GetLabelContents(screen, "Level_Number"), "1");
  // Sends the box's own event in place of a tap on it.
  Hux::Util::GetObjectExactMatch(screen, "accountSelectBox_pre")->Send("OnSwitch");
  EXPECT_TRUE(Until([] { return ProgressCog::GetInstance()->SwitchingFactions(); }));
  EXPECT_EQ(CountCalls("/player/switch_faction"), 1);
}

TEST_F(StartupLoginTest, NewPlayerSeesTheIntroMovieAndCanSkipIt) {
  Begin<StartFrag_ZentroLogin>();
  ASSERT_TRUE(HasCompleted());
  NUEData& tutorial = *Hux::Zentro::Hub::Find<NUEDataManager>()->Data();
  // Puts the signed-in player into the tutorial with no faction chosen, before the movie steps
  // begin.
  tutorial.enabled = true;
  tutorial.chosenFaction = false;
  Begin<StartFrag_MovieStartPlaying, StartFrag_MovieAwaitFinish>();
  const MovieCog& movie = *MovieCog::GetInstance();
  // One call reports the start of the movie. Skipping it must bring the count to two.
  ASSERT_TRUE(Until([&] { return movie.IsPlaying() && CountCalls("/player/nueStats") == 1; }));
  EXPECT_TRUE(CinematicStore::IsPlaying());
  Dispatch(SkipCinematic());
  ASSERT_TRUE(HasCompleted());
  EXPECT_TRUE(Until([&] { return CountCalls("/player/nueStats") == 2; }));
  // The loading screen is already open at this point, before the movie is stopped and its view
  // goes away.
  EXPECT_TRUE(windows->GetWindow(Layer("Popup"), "LoadingBarScreen"));
  MovieCog::GetInstance()->Stop();
  game.RunFrames(1);
  EXPECT_FALSE(Shown("IntroCinematic"));
}

}  // namespace
}  // namespace WylApp
