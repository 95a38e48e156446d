#include "client/startup/fragments/StartFrag_ZentroLogin.h"

#include "client/core/text/Localizer.h"
#include "client/sdk/hub/Hub.h"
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

void StartFrag_ZentroLogin::StartFrag_Exit(StartupSequencer&) {
  CloseMaintenancePopup();
  cogNetQuelt->DetachEarlobe(*this);
  cogNetQuelt = nullptr;
  ReactiveViewLayer::Dispatcher::Dispatch(ProgressSwitchingFactions{false});  // this login already uses the new account
  ReactiveViewLayer::Dispatcher::Dispatch(MarkDownloadProgressComplete{ProgressFlags::ZentroLogin});
}

bool StartFrag_ZentroLogin::StartFrag_UpdateUntilDone(StartupSequencer&, float dt) {
  switch (statFragment) {
    case FRAGSTAT_Init:
      cogNetQuelt->ConfigureQueltZentroHubSubsystem();
      statFragment = FRAGSTAT_LoginBegun;
      break;
    case FRAGSTAT_LoginBegun:
      flagLoginMaintenance = flagLoginSuccess = flagLoginFailure = false;
      BeginLogin();
      statFragment = FRAGSTAT_LoginAwait;
      break;
    case FRAGSTAT_LoginAwait:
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
  maintenanceTimeout -= dt;
  if (maintenanceTimeout > 0 || loginIsPending_) return;
  maintenanceTimeout = RETRY_TIMEOUT;
  BeginLogin();
}

// Asks the player to retry, and says what went wrong if there is a text for the error.
void StartFrag_ZentroLogin::AskForRetry() {
  const Hux::Action<> retry = [clicked = flagUserClickedRetry] { *clicked = true; };
  const bool hasText = Hux::Localizer::HasText(error_);
  if (error_ == Hub::ERROR_INVALID_SESSION || !hasText) return NoxCriticalError::ShowLoginRetry(retry);
  NoxCriticalError::ShowCustomErrorChoiceDialog("ID_FATAL_ERROR_HEADLINER", Hux::Localizer::GetString(error_), "", {},
                                                "ID_FATAL_BUTTON_RETRY", retry);
}

void StartFrag_ZentroLogin::ZENTROSTAT_ConnectSuccess() {
  loginIsPending_ = false;
  flagLoginSuccess = true;
}

void StartFrag_ZentroLogin::ZENTROSTAT_ConnectFailure(const std::string& error) {
  loginIsPending_ = false;
  if (flagLoginMaintenance || statFragment == FRAGSTAT_Maintenance) return;
  if (error == Hub::ERROR_ZENTRO_MAINTENANCE) {
    startMaintenance();
  } else {
    flagLoginFailure = true;
    error_ = error;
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
  CloseMaintenancePopup();
  maintenanceGO = ShowOverlay("maintanance_mode_pre");
}

void StartFrag_ZentroLogin::CloseMaintenancePopup() { engine::Destroy(maintenanceGO); }

}  // namespace WylApp
