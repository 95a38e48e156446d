#include "client/core/runtime/Util.h"
#include "client/session/NetworkNotificationUI.h"
#include "client/session/NetworkStateWindow.h"
#include "client/session/SessionTest.h"
#include "client/ui/view/Dispatcher.h"

namespace {

using ReactiveViewLayer::Dispatcher;
using enum NetworkStateManager::IssueState;
using Category = NetworkStateManager::Category;
using IssueProps = NetworkStateManager::IssueProps;

struct NetworkViews : SessionTest {
  NetworkViews() {
    LogIn();
    NetworkStateWindow::Initialize();
    NetworkNotificationUI::Initialize();
    Settle();
  }
  // Whether an object of that name is seen, on whichever screen.
  bool IsShown(std::string_view name) {
    game.Frames(3);
    const auto* object = Hux::Util::GetObjectExactMatch(windows->GetUiRoot(), std::string(name));
    return object && object->IsActiveInHierarchy();
  }
};

TEST_F(NetworkViews, TheWorstTroubleIsShownAndItsButtonWorks) {
  EXPECT_FALSE(IsShown("CriticalOverlay") || IsShown("DisconnectedOverlay") || IsShown("WifiWidget"));
  network().SetState(Category::WorldServer, Weak);
  EXPECT_TRUE(IsShown("WifiWidget"));
  network().SetState(Category::Zentro, Bad, IssueProps{.UIInputBlock = true});
  EXPECT_TRUE(IsShown("CriticalOverlay"));
  EXPECT_FALSE(IsShown("MessageDesc"));
  int pressed = 0;
  network().SetState(Category::Zentro, Disconnected,
                     IssueProps{.ButtonCallback = [&] { ++pressed; }, .VisualBlock = true, .UIInputBlock = true});
  EXPECT_TRUE(IsShown("DisconnectedOverlay"));
  EXPECT_FALSE(IsShown("CriticalOverlay"));
  const auto* button = Hux::Util::GetObjectExactMatch(windows->GetUiRoot(), "CTAContainer");
  game.Tap(engine::Vector2(windows->GetUiRoot()->Get<engine::Camera>()->WorldToScreen(button->Position())));
  EXPECT_EQ(pressed, 1);
  network().SetState(Category::Combat, Disconnected);
  network().SetState(Category::Zentro, Good);
  EXPECT_FALSE(IsShown("DisconnectedOverlay"));
}

TEST_F(NetworkViews, TheLoadingScreenNeedsNoOtherSpinner) {
  Dispatcher::Dispatch(SmallSpinnerBegin{});
  EXPECT_TRUE(IsShown("Spinner"));
  Dispatcher::Dispatch(FullScreenBlockingSpinnerBegin{});
  EXPECT_TRUE(IsShown("FullScreenSpinner"));
  Dispatcher::Dispatch(FullScreenBlockingSpinnerEnd{});
  Dispatcher::Dispatch(WylApp::ProgressShowLoadingBarScreen{});
  Dispatcher::Dispatch(FullScreenBlockingSpinnerBegin{});
  EXPECT_FALSE(IsShown("FullScreenSpinner"));
}

TEST_F(NetworkViews, ALostBackendIsToldUntilItComesBack) {
  engine::time::SetFixedStep(0.5f);
  backend.Fail({.route = "/util/ping", .times = 2, .status = 503});
  backend.DropSockets();
  EXPECT_TRUE(Until([] { return network().GetIssueState(Category::Zentro) == Bad; }));
  EXPECT_TRUE(Until([] { return network().GetIssueState(Category::Zentro) == Good; }));
  EXPECT_TRUE(hub().IsConnected());
}

}  // namespace
