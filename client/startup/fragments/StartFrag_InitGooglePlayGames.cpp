/*
 * Decides whether Google Play Games can be used for signing in, and initializes it if so. An
 * update first checks Google Play Services and, only if these are ready, the Play Games package.
 * An outdated one keeps the fragment waiting behind an update window while the checks are repeated
 * every 2 seconds. Any other result ends the wait, and GoogleAuthenticator is told whether to skip
 * this sign-in.
 */
#include "client/startup/fragments/StartFrag_InitGooglePlayGames.h"

#include "client/core/runtime/BugsnagNox.h"
#include "client/sdk/login/ExternalServices.h"
#include "client/sdk/login/GoogleAuthenticator.h"
#include "client/session/BuildConstants.h"
#include "client/session/NoxCriticalError.h"
#include "client/startup/fragments/StartFrag_CheckClientVersion.h"
#include "client/startup/fragments/StartFrag_PrepareGameplayServices.h"
#include "client/startup/fragments/StartFrags_Permissions.h"
#include "client/startup/fragments/StartFrags_Services.h"
#include "client/startup/ProgressActions.h"
#include "client/startup/StartupSequencer.h"
#include "client/ui/view/Dispatcher.h"

namespace WylApp {

using Hux::Zentro::GoogleAuthenticator;
using Hux::Zentro::GooglePlayGamesService;
using Hux::Zentro::GooglePlayServices;

void StartFrag_InitGooglePlayGames::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_AosAcquireAppPermissions, StartFrag_PrepareGameplayServices,
                            StartFrag_CheckClientVersion>(*this);
}

bool StartFrag_InitGooglePlayGames::StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) {
  if (cogStartSeq.WasDoneBefore(*this)) return true;
  m_invokeDelay -= dt;
  if (m_invokeDelay > 0) return false;
  // Stands if the check throws before it assigns a result, so a failing service is treated as a
  // missing one.
  State state = State::Missing;
  TryService("Exception during Google Play Services check", [&] { state = CheckServices(); });
  if (state == State::Ready) {
    // Without this reset, an exception in the second check would leave the Ready of the first, and
    // the service would be initialized.
    state = State::Missing;
    TryService("Exception during Play Games Services check", [&] { state = CheckGames(); });
  }
  if (state == State::Outdated) return false;
  // Closes the update window once, and only if AskForUpdate has opened it. This also happens if
  // the service turns out to be missing during the wait.
  if (std::exchange(m_updating, false)) NoxCriticalError::Close();
  // Only Ready and Missing get this far. Ready sets false, which clears a skip from an earlier
  // run.
  GoogleAuthenticator::Skip.Set(state == State::Missing);
  if (state == State::Ready) {
    GooglePlayGamesService::Instance().Initialize(BuildConstants::GooglePlayGamesAppId(),
                                                  BuildConstants::GooglePlayGamesWebClientId());
  }
  return true;
}

StartFrag_InitGooglePlayGames::State StartFrag_InitGooglePlayGames::CheckServices() {
  using enum GooglePlayServices::Availability;
  const auto availability = GooglePlayServices::Instance().GetAvailability();
  // An update in progress counts as outdated too, so the polling goes on until it is finished.
  if (availability == GPLAY_UPDATE_REQUIRED || availability == GPLAY_UPDATING) {
    BugsnagNox::LeaveBreadcrumb("InitGpgs_GPS_UpdateRequired");
    return AskForUpdate("com.google.android.gms");
  }
  const bool isAvailable = availability == GPLAY_AVAILABLE;
  BugsnagNox::LeaveBreadcrumb(isAvailable ? "InitGpgs_GPS_UpToDate" : "InitGpgs_GPS_MDI");
  return isAvailable ? State::Ready : State::Missing;
}

StartFrag_InitGooglePlayGames::State StartFrag_InitGooglePlayGames::CheckGames() {
  static constexpr const char* kGames = "com.google.android.play.games";
  static constexpr int GPLAY_MIN_PACKAGE_VERSION = 55'810'000;
  // Version 55'810'000 itself is accepted, while 55'809'999 asks for an update. This check never
  // returns Missing; that comes only from an exception.
  if (GooglePlayServices::Instance().GetPackageVersion(kGames) < GPLAY_MIN_PACKAGE_VERSION) {
    BugsnagNox::LeaveBreadcrumb("InitGpgs_GPGS_UpdateRequired");
    return AskForUpdate(kGames);
  }
  BugsnagNox::LeaveBreadcrumb("InitGpgs_GPGS_UpToDate");
  return State::Ready;
}

StartFrag_InitGooglePlayGames::State StartFrag_InitGooglePlayGames::AskForUpdate(const char* package) {
  m_updating = true;
  // UpdateUntilDone counts this down: with updates 0.5 seconds apart, the fourth one reaches 0 and
  // checks again.
  m_invokeDelay = POLL_INTERVAL_SECONDS;
  NoxCriticalError::ShowGooglePlayGamesUpdateRequired(package);
  return State::Outdated;
}

void StartFrag_InitGooglePlayGames::StartFrag_Exit(StartupSequencer&) {
  // Reported here and not beside the initialization, so that a start without the service completes
  // this step as well.
  ReactiveViewLayer::Dispatcher::Dispatch(MarkDownloadProgressComplete{ProgressFlags::GooglePlayGames});
}

}  // namespace WylApp
