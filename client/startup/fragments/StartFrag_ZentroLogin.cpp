/*
 * Runs the sign-in as a small state machine that the sequencer steps with each update. The session
 * answers through the ZENTROSTAT_ callbacks, which set flags; the update reads these flags and
 * changes the state. The listener is attached from StartFrag_Enter to StartFrag_Exit. A plain
 * success goes from LoginBegun through LoginAwait to Done, while maintenance and other failures
 * take detours that lead to another login.
 */
#include "client/startup/fragments/StartFrag_ZentroLogin.h"

#include <algorithm>

#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/ProdderManager.h"
#include "client/session/NoxCriticalError.h"
#include "client/startup/fragments/StartFrag_InitGooglePlayGames.h"
#include "client/startup/fragments/StartFrag_PrepareGameplayServices.h"
#include "client/startup/fragments/StartFrag_ZentroEndpointSelect.h"
#include "client/startup/fragments/StartFrags_Permissions.h"
#include "client/startup/fragments/StartFrags_Services.h"
#include "client/startup/Overlay.h"
#include "client/startup/ProgressActions.h"
#include "client/startup/StartupSequencer.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/scene/World.h"

namespace WylApp {

using Hux::Zentro::Hub;

void StartFrag_ZentroLogin::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq
      .AddDependency<StartFrag_ZentroEndpointSelect, StartFrag_PrepareGameplayServices, StartFrag_InitGooglePlayGames,
                     StartFrag_AosRetrieveAdvertId, StartFrag_AppleTrackingPermission, StartFrag_InitAdjust>(*this);
}

void StartFrag_ZentroLogin::StartFrag_Enter(StartupSequencer&) {
  cogNetQuelt = NetZentroFusionCog::GetInstance();
  cogNetQuelt->AttachEarlobe(*this);
}

// StartFrag_Abort ends here too, so a maintenance notice or a disconnect message may still be
// open, whatever the state.
void StartFrag_ZentroLogin::StartFrag_Exit(StartupSequencer&) {
  CloseMaintenancePopup();
  NoxCriticalError::CloseNetworkDisconnected();
  // The session must forget this listener before the fragment is destroyed, or a late answer would
  // reach a dead object.
  cogNetQuelt->DetachEarlobe(*this);
  cogNetQuelt = nullptr;
  ReactiveViewLayer::Dispatcher::Dispatch(ProgressSwitchingFactions{false});  // this login already uses the new account
  ReactiveViewLayer::Dispatcher::Dispatch(MarkDownloadProgressComplete{ProgressFlags::ZentroLogin});
}

bool StartFrag_ZentroLogin::StartFrag_UpdateUntilDone(StartupSequencer&, float dt) {
  WatchPushSocket(dt);
  switch (statFragment) {
    case FRAGSTAT_Init:
      cogNetQuelt->ConfigureQueltZentroHubSubsystem();
      statFragment = FRAGSTAT_LoginBegun;
      break;
    case FRAGSTAT_LoginBegun:
      // Old answers are cleared before the login starts. Clearing them afterwards could wipe an
      // answer that arrives during BeginLogin, and LoginAwait would then wait in vain.
      flagLoginMaintenance = flagLoginSuccess = flagLoginFailure = false;
      BeginLogin();
      statFragment = FRAGSTAT_LoginAwait;
      break;
    case FRAGSTAT_LoginAwait:
      // Maintenance goes first. A success that has arrived as well is not lost:
      // WaitForEndOfMaintenance finds it, closes the notice and returns here with the maintenance
      // flag cleared, which leads to Done.
      if (flagLoginMaintenance) {
        statFragment = FRAGSTAT_Maintenance;
      } else if (flagLoginFailure) {
        statFragment = FRAGSTAT_RetryPrompt;
      } else if (flagLoginSuccess) {
        statFragment = FRAGSTAT_Done;
      }
      break;
    case FRAGSTAT_Maintenance: WaitForEndOfMaintenance(dt); break;
    case FRAGSTAT_RetryPrompt:
      log.Error("Login failed");
      statFragment = FRAGSTAT_RetryAwait;
      AskForRetry();
      break;
    case FRAGSTAT_RetryAwait:
      // Reading the click also resets it, so one click starts one login and the next failure needs
      // a new click.
      if (std::exchange(*flagUserClickedRetry, false)) statFragment = FRAGSTAT_LoginBegun;
      break;
    case FRAGSTAT_Done: return true;
  }
  return false;
}

void StartFrag_ZentroLogin::BeginLogin() {
  loginIsPending_ = true;
  cogNetQuelt->ForStartup_BeginZentroSetupAndLogin();
}

// Retries the login regularly, but never while one is pending: aborting it would restart the whole startup.
void StartFrag_ZentroLogin::WaitForEndOfMaintenance(float dt) {
  if (flagLoginSuccess) {
    stopMaintenance();
    statFragment = FRAGSTAT_LoginAwait;
    return;
  }
  // The countdown goes on while a login is pending. If that login fails after 3 seconds, about 7
  // remain; if it fails after 12, the next one starts in the following update.
  maintenanceTimeout -= dt;
  if (maintenanceTimeout > 0 || loginIsPending_) return;
  maintenanceTimeout = RETRY_TIMEOUT;
  BeginLogin();
}

// Tells the player when the login waits for a push socket that does not open, for example because a proxy lets no
// WebSockets through. The login goes on.
void StartFrag_ZentroLogin::WatchPushSocket(float dt) {
  constexpr float kMaxFrameSeconds = 1;  // a longer frame means that the game was paused
  constexpr float kSecondsUntilNotice = 30;
  const Hub* hub = Hub::Instance();
  const bool isWaiting = hub && hub->State() == Hux::Zentro::HubState::Connecting && hub->ProdderManager &&
                         hub->ProdderManager->GetSocketState() != Hux::Net::WebSocketState::Open;
  const float waitedBefore = *socketWait_;
  *socketWait_ = isWaiting ? waitedBefore + std::min(dt, kMaxFrameSeconds) : 0;
  // Lets the notice through just when the wait crosses 30 seconds. Going from 29.9 to 30.1 passes
  // both tests, but the next frame starts at 30.1 and stops at the first one. The callback sets
  // the wait to 0, so the notice can return after another 30 seconds.
  if (waitedBefore >= kSecondsUntilNotice || *socketWait_ < kSecondsUntilNotice) return;
  NoxCriticalError::ShowNetworkDisconnected([wait = socketWait_] { *wait = 0; });
}

// Does nothing if the refused login has already led to a message with a link, such as the store's for an outdated game.
// That message stays open.
void StartFrag_ZentroLogin::AskForRetry() {
  if (NoxCriticalError::MessageCount() != messagesAtFailure_) return;
  NoxCriticalError::ShowLoginRetry([clicked = flagUserClickedRetry] { *clicked = true; });
}

void StartFrag_ZentroLogin::ZENTROSTAT_ConnectSuccess() {
  loginIsPending_ = false;
  flagLoginSuccess = true;
}

void StartFrag_ZentroLogin::ZENTROSTAT_ConnectFailure(const std::string& error) {
  loginIsPending_ = false;
  NoxCriticalError::CloseNetworkDisconnected();
  // Once maintenance has begun, further failures are ignored whatever their cause, and the
  // countdown starts the next login.
  if (flagLoginMaintenance || statFragment == FRAGSTAT_Maintenance) return;
  if (error == Hub::ERROR_ZENTRO_MAINTENANCE) {
    startMaintenance();
  } else {
    flagLoginFailure = true;
    // An invalid session gets no error message of its own, but still leads to the retry prompt.
    if (error != Hub::ERROR_INVALID_SESSION) NoxCriticalError::ShowError(error);
    // Counted after ShowError, so the error shown here does not keep AskForRetry from asking.
    messagesAtFailure_ = NoxCriticalError::MessageCount();
  }
}

void StartFrag_ZentroLogin::startMaintenance() {
  maintenanceTimeout = RETRY_TIMEOUT;
  flagLoginMaintenance = true;
  OpenMaintenancePopup();
}

void StartFrag_ZentroLogin::stopMaintenance() {
  flagLoginMaintenance = false;
  CloseMaintenancePopup();
}

void StartFrag_ZentroLogin::OpenMaintenancePopup() {
  // Overwriting the handle of a notice that is still open would leave nothing to close it with.
  CloseMaintenancePopup();
  maintenanceGO = ShowOverlay("maintanance_mode_pre");
}

void StartFrag_ZentroLogin::CloseMaintenancePopup() { engine::Destroy(maintenanceGO); }

}  // namespace WylApp
