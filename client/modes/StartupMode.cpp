/*
 * Restarts the game from inside a running session. On the way in it clears what the old session
 * left on the screen, signs out, and then either starts up at once or first shows an error whose
 * button does so. The sign-out comes before both paths, so the button only has to start up. The
 * splash screens go when the next mode takes over.
 */
#include "client/modes/StartupMode.h"

#include "client/sdk/hub/Hub.h"
#include "client/session/NetworkStateManager.h"
#include "client/startup/ProgressActions.h"
#include "client/startup/StartupSequencer.h"
#include "client/store/FullScreenBlockingSpinner.h"
#include "client/ui/hud/PlayerInfoOverlay.h"
#include "client/ui/hud/ToasterManager.h"
#include "client/ui/kit/TransitionOverlay.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"

namespace WylGameplay {

using Hux::Zentro::Hub;

// Removes overlays that outlive the session, because the code that would have removed them may be gone.
static void UncoverScreen() {
  if (auto* overlay = TransitionOverlay::Instance()) overlay->TransitionVignette();
  ReactiveViewLayer::Dispatcher::Dispatch(FullScreenBlockingSpinnerEnd{});
}

engine::Routine StartupMode::OnTransitioningIn(TransitionStatePtr state) {
  PlayerInfoOverlay::SetChaseFeedbackDelay(0.1f);  // the next player's renown must not look like a gain
  UncoverScreen();
  if (auto* toasts = ToasterManager::Instance()) toasts->ClearAllToasts();  // they belong to the previous session
  SignOut();
  const auto* error = state->Data.GetIf<std::string>();
  // An empty text counts as no error, so only a real text ID holds the restart back until the
  // player presses the button.
  if (error && !error->empty()) {
    ShowError(*error);
  } else {
    Startup();
  }
  co_return;
}

void StartupMode::Register(TransitionStatePtr) {
  using ReactiveViewLayer::ViewStateTracker;
  if (auto* tracker = ViewStateTracker::Instance()) tracker->Push(ViewStateTracker::GameMode::None);
}

engine::Routine StartupMode::OnTransitioningOut(TransitionStatePtr) {
  ReactiveViewLayer::Dispatcher::Dispatch(WylApp::ProgressHideSplashScreensAction());
  co_return;
}

// Does nothing without a hub or its login manager. The flag is up only during the call to Logout,
// so code that runs inside that call can see that a restart is under way.
void StartupMode::SignOut() {
  Hub* hub = Hub::Instance();
  if (!hub || !hub->LoginManager) return;
  isSigningOut_ = true;
  hub->Logout();
  isSigningOut_ = false;
}

void StartupMode::Startup() {
  if (Hub* hub = Hub::Instance()) hub->SubSystemStartup();
  WylApp::StartupSequencer::GetInstance()->DoSoftRestart();
}

void StartupMode::ShowError(const std::string& error) {
  auto* network = Hub::Find<NetworkStateManager>();
  if (!network) return Startup();  // there is no way to show the error
  const bool isSessionError = error == Hub::ERROR_INVALID_SESSION;
  // Startup is static, so the button does not depend on this mode object.
  network->SetState(
      NetworkStateManager::Category::Zentro, NetworkStateManager::IssueState::Disconnected,
      NetworkStateManager::IssueProps{.Title = isSessionError ? "ID_UI_ERROR_RESTART" : "ID_UI_ERROR_TITLE",
                                      .Description = error,
                                      .ButtonLabel = "ID_RESTART",
                                      .ButtonCallback = &StartupMode::Startup,
                                      .VisualBlock = true,
                                      .UIInputBlock = true});
}

}  // namespace WylGameplay
