/*
 * Checks what the game does and what the player is shown when a session ends, a login is refused
 * or linking an account fails. Some tests call the shared login listener directly. Others plant a
 * faulty reply on a route of the local backend, start a login through the cog and wait until the
 * error window exists. The outcome is then read from the current mode, the state of the Zentro
 * network category, the windows on the critical layer or the addresses that were opened.
 */
#include "client/session/LoginListener.h"

#include "client/core/data/JSON.h"
#include "client/core/runtime/Util.h"
#include "client/kernel/WylApparatus.h"
#include "client/modes/GameModeCog.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/NoxCriticalError.h"
#include "client/startup/IStartFrag.h"
#include "client/ui/window/blockers/BusyBlockerManager.h"
#include "engine/platform/Platform.h"
#include "toolkit/input/Listener.h"
#include "toolkit/text/Label.h"

namespace {

using WylGameplay::GameModeCog;

std::string CurrentMode() { return GameModeCog::GetInstance()->GetCurrentStateName(); }

using LoginListenerTest = LocalBackendTest;

TEST_F(LoginListenerTest, EndOfSessionRestartsTheGameOrSaysWhatToDo) {
  // Restart and notice are separate expectations: the first case wants neither, the next two want
  // a notice, and the last wants a restart without a notice.
  const struct {
    std::string error;
    bool restarts = false;
    std::string title = {}, icon = {};  // the notice to the player; empty: none
  } cases[] = {
      {.error = "ID_ZENTRO_ERROR_GAMECENTER_CHANGED"},
      {.error = "ID_ZENTRO_ERROR_DUPLICATE_LOGIN", .title = "ID_FATAL_ERROR_HEADLINER"},
      {.error = "ID_ZENTRO_ERROR_NOT_CONNECTED", .title = "ID_NO_NETWORK_HEADLINER", .icon = "ui_02_icn_wifiOff_01"},
      {.error = "ID_ZENTRO_ERROR_SESSION", .restarts = true},
  };
  cog().ConfigureQueltZentroHubSubsystem();
  auto& blocker = Hux::BusyBlockerManager::Instance();
  for (const auto& [error, restarts, title, icon] : cases) {
    SCOPED_TRACE(error);
    // Clears the state that the previous case left, so that a notice found below belongs to this
    // error.
    network().SetState(NetworkStateManager::Category::Zentro, NetworkStateManager::IssueState::Good);
    const std::string before = CurrentMode();
    const Hux::BlockerFlag request;
    blocker.AddBlocker(&request);
    LoginListener::Instance()->OnDisconnected(error);
    EXPECT_FALSE(blocker.HasAnyFlags()) << "requests of a session that is over must not block the player";
    // A restart shows as a change of mode, so the name has to differ for the last case and stay
    // the same for the others.
    EXPECT_EQ(CurrentMode() != before, restarts);
    const std::vector categories = {NetworkStateManager::Category::Zentro};
    const auto* props = network().GetFirstIssueProps(categories, NetworkStateManager::IssueState::Disconnected);
    // An empty title means that no notice may exist. The check is fatal because the lines below
    // dereference the pointer.
    ASSERT_EQ(props != nullptr, !title.empty());
    if (!props) continue;
    EXPECT_EQ(props->Title, title);
    EXPECT_EQ(props->IconSpriteName, icon);
  }
}

// Swaps the startup sequencer for one that counts its starts, then ends a session in two ways
// while startup is still running: by an error reported to the listener, and by the restart itself.
TEST_F(LoginListenerTest, SessionThatEndsDuringStartupRestartsItOnce) {
  // Never reports that it is done, which holds the game in startup for as long as the test runs.
  struct Endless : WylApp::IStartFrag {
    bool StartFrag_UpdateUntilDone(WylApp::StartupSequencer&, float) override { return false; }
  };
  int starts = 0;
  WylCommon::CogManager& cogs = WylApp::WylApparatus::Apparatus()->GetCogManager();
  // The existing sequencer has to go before the counting one takes its place.
  cogs.CogMgr_UnregisterCog(*WylApp::StartupSequencer::GetInstance());
  const auto begin = [&](WylApp::StartupSequencer& start) {
    ++starts;
    start.RegisterFragment(std::make_unique<Endless>());
  };
  cogs.CogMgr_RegisterCog(std::make_shared<WylApp::StartupSequencer>(begin), WylCommon::WANT_MainUpdates);
  // Counts the starts caused by an action. The counter is reset first to leave out earlier starts,
  // and the 200 frames give an unwanted second restart time to show up.
  const auto startsAfter = [&](const std::function<void()>& act) {
    starts = 0;
    act();
    for (int i = 0; i < 200; ++i) game.RunFrame();
    return starts;
  };
  LogIn();
  EXPECT_EQ(startsAfter([] { LoginListener::Instance()->OnDisconnected("ID_ZENTRO_ERROR_SESSION"); }), 1);
  LogIn();  // the restart below ends this session, which must not cause a second restart
  // Raises the connection notice by hand, so that the check for Good below proves that the restart
  // removed it.
  network().SetState(NetworkStateManager::Category::Zentro, NetworkStateManager::IssueState::Disconnected);
  EXPECT_EQ(startsAfter([] { WylApp::NoxCriticalError::OnRestartApp(); }), 1);
  EXPECT_EQ(network().GetIssueState(NetworkStateManager::Category::Zentro), NetworkStateManager::IssueState::Good)
      << "the notice must be gone";
  EXPECT_EQ(CurrentMode(), GameModeCog::MODE_STARTUP);
}

TEST_F(LoginListenerTest, ABannedPlayerLearnsWhy) {
  const auto reply = Hux::JSON::Parse(R"({"err":"^^Closed.","result":{"banned":true}})");
  // The fault is planted before the login begins, so that the first attempt already meets it.
  backend.AddFault({.route = "/auth/login", .reply = reply});
  cog().ConfigureQueltZentroHubSubsystem();
  cog().ForStartup_BeginZentroSetupAndLogin();
  ASSERT_TRUE(Until([] { return WylApp::NoxCriticalError::Instance() != nullptr; }));
  const auto* message = Hux::Util::GetObjectExactMatch(&WylApp::NoxCriticalError::Instance()->Owner(), "MessageText");
  ASSERT_TRUE(message);
  // The player sees the backend's text without its leading carets: "^^Closed." becomes "Closed."
  EXPECT_EQ(message->Get<toolkit::Label>()->Text(), "Closed.");
}

// The reply has an address but no support flag, which makes it a request to update. The help test
// below differs by having that flag.
TEST_F(LoginListenerTest, OutdatedGameLeadsToTheStore) {
  const auto reply = Hux::JSON::Parse(R"({"err":"^Old","result":{"fatal":false,"url":"https://store"}})");
  backend.AddFault({.route = "/auth/prelogin", .reply = reply});
  cog().ConfigureQueltZentroHubSubsystem();
  cog().ForStartup_BeginZentroSetupAndLogin();
  ASSERT_TRUE(Until([] { return WylApp::NoxCriticalError::Instance() != nullptr; }));
  WylApp::NoxCriticalError::OnUpdateApp();
  EXPECT_EQ(engine::platform::OpenedUrls(), std::vector<std::string>{"https://store"});
}

TEST_F(LoginListenerTest, HelpLinkCanBeOpenedAgain) {
  const auto reply =
      Hux::JSON::Parse(R"({"err":"^Ask us.","result":{"fatal":false,"support":true,"url":"https://help"}})");
  backend.AddFault({.route = "/auth/prelogin", .reply = reply});
  cog().ConfigureQueltZentroHubSubsystem();
  cog().ForStartup_BeginZentroSetupAndLogin();
  ASSERT_TRUE(Until([] { return WylApp::NoxCriticalError::Instance() != nullptr; }));
  engine::SceneObject* help =
      Hux::Util::GetObjectExactMatch(&WylApp::NoxCriticalError::Instance()->Owner(), "RightButton");
  // Both clicks go to the object that was looked up before the first one, so the window has to
  // survive being used.
  for (int i = 0; i < 2; ++i) toolkit::Listener::Get(*help).onClick(help);
  EXPECT_EQ(engine::platform::OpenedUrls(), std::vector<std::string>(2, "https://help"));
  EXPECT_TRUE(WylApp::NoxCriticalError::Instance());
}

// Goes through three stages: a subscriber hears the error and no window opens, then two errors
// that need no window, then an error that does.
TEST_F(LoginListenerTest, LinkErrorsAreShownUnlessSomebodyListens) {
  cog().ConfigureQueltZentroHubSubsystem();
  LoginListener& listener = *LoginListener::Instance();
  std::string heard;
  // Kept in a variable because the same action is needed again to unsubscribe. The listener is
  // shared between tests, and the action refers to the local string.
  const Hux::Action<const std::string&, const std::string&> onLinkFailed =
      [&](const std::string& name, const std::string& error) { heard = name + " " + error; };
  listener.onLinkFailed += onLinkFailed;
  listener.OnLinkFailed("google", "^No");
  EXPECT_EQ(heard, "google ^No");
  EXPECT_FALSE(windows->Peek(Layer("Critical")));
  listener.onLinkFailed -= onLinkFailed;
  // The silent errors come before the visible one, since a window that is already open would spoil
  // the check that they open none.
  for (const char* error : {"", "ID_ZENTRO_ERROR_LINK_ALREADY_LINKED"}) listener.OnLinkFailed("google", error);
  EXPECT_FALSE(windows->Peek(Layer("Critical")));
  listener.OnLinkFailed("google", "^No");
  EXPECT_TRUE(windows->Peek(Layer("Critical")));
}

}  // namespace
