#include "client/core/runtime/Util.h"
#include "client/session/DeviceState.h"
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
    DeviceStateWindow::Initialize();
    Settle();
  }
  // A part of one of the two windows.
  engine::SceneObject* Find(std::string_view name) {
    for (const auto& info : windows->GetStack(Layer("LoadingOverlay"))) {
      if (auto* found = Hux::Util::GetObjectExactMatch(info->screenObject, std::string(name))) return found;
    }
    return nullptr;
  }
  bool IsShown(std::string_view name) {
    const auto* object = Find(name);
    return object && object->IsActiveInHierarchy();
  }
};

TEST_F(NetworkViews, TheWorstTroubleIsShownAndItsButtonWorks) {
  EXPECT_FALSE(IsShown("CriticalOverlay") || IsShown("DisconnectedOverlay") || IsShown("WifiWidget"));
  network().SetState(Category::WorldServer, Weak);
  EXPECT_TRUE(Until([&] { return IsShown("WifiWidget"); }));
  network().SetState(Category::Zentro, Bad, IssueProps{.UIInputBlock = true});
  EXPECT_TRUE(Until([&] { return IsShown("CriticalOverlay"); }));
  EXPECT_TRUE(Until([&] { return !IsShown("MessageDesc"); }));
  int pressed = 0;
  network().SetState(Category::Zentro, Disconnected,
                     IssueProps{.ButtonCallback = [&] { ++pressed; }, .VisualBlock = true, .UIInputBlock = true});
  EXPECT_TRUE(Until([&] { return IsShown("DisconnectedOverlay"); }));
  EXPECT_TRUE(Until([&] { return !IsShown("CriticalOverlay"); }));
  const engine::Vector3 button = Find("CTAContainer")->Position();
  game.Tap(engine::Vector2(windows->GetUiRoot()->Get<engine::Camera>()->WorldToScreen(button)));
  EXPECT_EQ(pressed, 1);
  network().SetState(Category::Combat, Disconnected);
  network().SetState(Category::Zentro, Good);
  EXPECT_TRUE(Until([&] { return !IsShown("DisconnectedOverlay"); }));
}

TEST_F(NetworkViews, TheLoadingScreenNeedsNoOtherSpinner) {
  Dispatcher::Dispatch(SmallSpinnerBegin{});
  EXPECT_TRUE(Until([&] { return IsShown("Spinner"); }));
  Dispatcher::Dispatch(FullScreenBlockingSpinnerBegin{});
  EXPECT_TRUE(Until([&] { return IsShown("FullScreenSpinner"); }));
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
