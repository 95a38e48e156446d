/*
 * Opens the overlay windows after a login and checks which of their objects are visible while
 * network states, spinners and game modes change. Objects are found by name in the windows of the
 * LoadingOverlay layer. Most changes are awaited with Until, because the views may need some
 * frames to follow the state.
 */
#include "client/core/runtime/Util.h"
#include "client/session/DeviceState.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/NetworkNotificationUI.h"
#include "client/session/NetworkStateWindow.h"
#include "client/startup/ProgressActions.h"
#include "client/store/FullScreenBlockingSpinner.h"
#include "client/ui/kit/TransitionOverlay.h"
#include "client/ui/view/Dispatcher.h"

namespace {

using ReactiveViewLayer::Dispatcher;
using enum NetworkStateManager::IssueState;
using Category = NetworkStateManager::Category;
using IssueProps = NetworkStateManager::IssueProps;

struct NetworkViewsTest : LocalBackendTest {
  NetworkViewsTest() {
    LogIn();
    NetworkStateWindow::Initialize();
    NetworkNotificationUI::Initialize();
    DeviceStateWindow::Initialize();
    Settle();
  }
  // Returns the object of that name in any of the overlay windows, or null.
  engine::SceneObject* Find(std::string_view name) {
    // Goes through the windows in stack order and stops at the first match, so a name used in two
    // windows gives the object of the earlier one.
    for (const auto& info : windows->GetStack(Layer("LoadingOverlay"))) {
      if (auto* found = Hux::Util::GetObjectExactMatch(info->screenObject, std::string(name))) return found;
    }
    return nullptr;
  }
  bool IsShown(std::string_view name) {
    const auto* object = Find(name);
    // A missing object counts as hidden. So !IsShown holds both when a view removes its object and
    // when it deactivates it.
    return object && object->IsActiveInHierarchy();
  }
};

TEST_F(NetworkViewsTest, WorstProblemIsShownAndItsButtonWorks) {
  EXPECT_FALSE(IsShown("CriticalOverlay") || IsShown("DisconnectedOverlay") || IsShown("WifiWidget"));
  network().SetState(Category::WorldServer, Weak);
  EXPECT_TRUE(Until([&] { return IsShown("WifiWidget"); }));
  // The worse state of another category takes over: Weak showed only the widget, Bad brings up the
  // overlay, which has no message text yet.
  network().SetState(Category::Zentro, Bad, IssueProps{.UIInputBlock = true});
  EXPECT_TRUE(Until([&] { return IsShown("CriticalOverlay"); }));
  EXPECT_TRUE(Until([&] { return !IsShown("MessageDesc"); }));
  int pressed = 0;
  network().SetState(Category::Zentro, Disconnected,
                     IssueProps{.ButtonCallback = [&] { ++pressed; }, .VisualBlock = true, .UIInputBlock = true});
  EXPECT_TRUE(Until([&] { return IsShown("DisconnectedOverlay"); }));
  EXPECT_TRUE(Until([&] { return !IsShown("CriticalOverlay"); }));
  // Find may return null, so the wait for DisconnectedOverlay above has to come first. The camera
  // of the UI root turns the button's world position into the screen position that Tap needs.
  const engine::Vector3 button = Find("CTAContainer")->Position();
  game.Tap(engine::Vector2(windows->GetUiRoot()->Get<engine::Camera>()->WorldToScreen(button)));
  EXPECT_EQ(pressed, 1);
  // Combat stays disconnected while Zentro recovers, and the overlay must still go away.
  network().SetState(Category::Combat, Disconnected);
  network().SetState(Category::Zentro, Good);
  EXPECT_TRUE(Until([&] { return !IsShown("DisconnectedOverlay"); }));
}

TEST_F(NetworkViewsTest, LoadingScreenHidesTheFullScreenSpinner) {
  Dispatcher::Dispatch(SmallSpinnerBegin{});
  EXPECT_TRUE(Until([&] { return IsShown("Spinner"); }));
  Dispatcher::Dispatch(FullScreenBlockingSpinnerBegin{});
  EXPECT_TRUE(Until([&] { return IsShown("FullScreenSpinner"); }));
  Dispatcher::Dispatch(FullScreenBlockingSpinnerEnd{});
  Dispatcher::Dispatch(WylApp::ProgressShowLoadingBarScreen{});
  // The spinner is requested anew while the loading screen is up; the earlier request has ended,
  // so only this one could show it.
  Dispatcher::Dispatch(FullScreenBlockingSpinnerBegin{});
  EXPECT_FALSE(IsShown("FullScreenSpinner"));
}

TEST_F(NetworkViewsTest, RestartRemovesTheOverlayAndTheSpinner) {
  TransitionOverlay::Initialize();
  Settle();
  const auto isCovered = [] { return TransitionOverlay::Instance()->Owner().Find("ForegroundFill")->IsActive(); };
  auto& modes = *WylGameplay::GameModeCog::GetInstance();
  Dispatcher::Dispatch(FullScreenBlockingSpinnerBegin{});
  // A fade of 0 seconds covers the screen at once, so the next line can check it without waiting.
  TransitionOverlay::Instance()->TransitionFadeOut(0, engine::Color(0, 0, 0, 1), /*disableInput=*/true);
  EXPECT_TRUE(isCovered() && IsShown("FullScreenSpinner"));
  // The error id travels with the transition and comes back below as a disconnection of Zentro,
  // whose button restarts the game.
  modes.TransitionTo(modes.MODE_STARTUP, std::string("ID_ZENTRO_ERROR_SESSION"), WylGameplay::TransitionType::None);
  ASSERT_TRUE(Until([&] { return !modes.IsTransitioning(); }));
  EXPECT_FALSE(isCovered() || IsShown("FullScreenSpinner"));

  const IssueProps* question = network().GetFirstIssueProps(std::array{Category::Zentro}, Disconnected);
  ASSERT_TRUE(question);
  // Copied before the call, because the restart sets the state to Good, and the properties that
  // `question` points to may not outlive that.
  const Hux::Action<> restart = question->ButtonCallback;
  restart();
  EXPECT_EQ(network().GetIssueState(Category::Zentro), Good);
  EXPECT_TRUE(Until([&] { return !IsShown("DisconnectedOverlay"); }));
}

}  // namespace
