/*
 * Starts the tracking services for the logged-in user and reports that the app was opened, all in
 * a single update. The age and consent prompts, the login and the setup of Adjust come first,
 * because their results are read here. A flag in LoginManager keeps the services from being
 * started twice, and a static one tells a cold start from a restart. Apart from this, the fragment
 * listens for logins from its construction to its destruction.
 */
#include "client/startup/fragments/StartFrag_StartSession.h"

#include "client/core/data/Dot.h"
#include "client/core/runtime/Telemetry.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/ExternalServices.h"
#include "client/sdk/login/FacebookManager.h"
#include "client/sdk/login/GooglePlayGamesManager.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/TosManager.h"
#include "client/sdk/login/User.h"
#include "client/sdk/services/AttributionServices.h"
#include "client/session/LoginListener.h"
#include "client/startup/fragments/StartFrag_ShowAgeGateTOS.h"
#include "client/startup/fragments/StartFrag_ZentroLogin.h"
#include "client/startup/fragments/StartFrags_Services.h"
#include "client/startup/PyxAttributionManager.h"
#include "client/startup/StartupSequencer.h"
#include "engine/core/Log.h"
#include "engine/platform/Preferences.h"

namespace WylApp {

using Hux::Zentro::AdjustService;
using Hux::Zentro::AppsFlyerService;
using Hux::Zentro::FirebaseService;
using Hux::Zentro::Hub;
using Hux::Zentro::LoginManager;

static constexpr std::string_view PREF_ADJUST_UID = "adjust.uid";

// Static, because a restart destroys the fragment. The first run that gets as far as AppOpen
// reports a cold start and clears this, and later ones report a warm restart.
bool StartFrag_StartSession::coldStart = true;

// The login's data is gone by the time this fragment runs, so it is read as soon as it arrives.
StartFrag_StartSession::StartFrag_StartSession() {
  LoginListener::Instance()->onLoggedIn += {this, &StartFrag_StartSession::StoreCrashReporterSwitch};
}

StartFrag_StartSession::~StartFrag_StartSession() {
  // Must name the same object and method as the constructor, or the listener would go on calling a
  // destroyed fragment.
  LoginListener::Instance()->onLoggedIn -= {this, &StartFrag_StartSession::StoreCrashReporterSwitch};
}

void StartFrag_StartSession::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_ShowAgeGateTOS, StartFrag_ZentroLogin, StartFrag_InitAdjust>(*this);
}

// The backend selects players whose crashes are always reported. This takes effect at the next launch.
void StartFrag_StartSession::StoreCrashReporterSwitch() {
  const bool isChosen = Hux::Dot::Bool("userprofile.client_bugsnag", Hub::Instance()->LoginManager->LoginData());
  // Written at every login, whether chosen or not, so a player who is no longer selected loses the
  // override.
  engine::preferences::SetInteger("bugsnag.client.override", isChosen);
}

bool StartFrag_StartSession::StartFrag_UpdateUntilDone(StartupSequencer&, float) {
  Hub& hub = *Hub::Instance();
  if (!hub.LoginManager->TrackingInitComplete) {
    // A player who has opted out skips StartTracking, which leaves TrackingInitComplete unset.
    // TrackLogin is sent all the same.
    if (!hub.TosManager->GetOptout3P()) {
      const Hux::Zentro::User* user = hub.LoginManager->LocalUser();
      // Without a user the startup still goes on, but neither the login nor the opening is
      // reported, and coldStart keeps its value for a later run.
      if (!user) return true;
      StartTracking(*hub.LoginManager, *user);
    }
    Telemetry::TrackLogin();
  }
  Telemetry::AppOpen(std::exchange(coldStart, false) ? Telemetry::ColdStart : Telemetry::WarmRestart);
  return true;
}

// AppsFlyer and Adjust each have a switch of their own, while marketing starts regardless of both.
// The flag is set last, when the services have been given the user.
void StartFrag_StartSession::StartTracking(LoginManager& login, const Hux::Zentro::User& user) {
  const std::string userId = user.Id.ToString();
  engine::log::Info("[AppsFlyer] AppsFlyerOnAppLaunch Called");
  if (login.AppsflyerEnabled()) AppsFlyerOnAppLaunch(login, userId);
  engine::log::Info("[Adjust] AdjustInit Called");
  if (login.AdjustEnabled()) AdjustInit(login, userId);
  auto& marketing = Hux::Zentro::MarketingProfile::Instance();
  marketing.Start();
  marketing.ChangeUser(user.EidBR);
  const Hub& hub = *Hub::Instance();
  hub.FacebookManager->MaybeUpdateAppboy();
  // This manager may be null.
  if (hub.GooglePlayGamesManager) hub.GooglePlayGamesManager->MaybeUpdateAppboy();
  login.TrackingInitComplete = true;
}

void StartFrag_StartSession::AppsFlyerOnAppLaunch(const LoginManager& login, const std::string& userId) {
  auto& appsFlyer = AppsFlyerService::Instance();
  // The ID is set before the start, so that the first session is already tied to the user.
  appsFlyer.SetCustomerUserId(userId);
  appsFlyer.Start(login.AppsflyerAppId());
  engine::log::Info("[AppsFlyer] AppsFlyerOnAppLaunch initSDK appID={}", login.AppsflyerAppId());
  FirebaseService::Instance().SetUserId(userId);
}

void StartFrag_StartSession::AdjustInit(const LoginManager& login, const std::string& userId) {
  auto& adjust = AdjustService::Instance();
  // The old values are removed first, since another player may have been logged in before. The new
  // ones are in place before the events below are tracked, so those carry them.
  adjust.RemoveSessionCallbackParameter("user_id");
  adjust.RemoveSessionCallbackParameter("device_token");
  adjust.AddSessionCallbackParameter("user_id", userId);
  adjust.AddSessionCallbackParameter("device_token", login.VarrowDeviceToken());
  // The last reported ID is kept in the preferences across launches. A player who starts twice in
  // a row causes this event only the first time, and a change to another account causes it again.
  if (engine::preferences::Text(PREF_ADJUST_UID) != userId) {
    AdjustEvents::Track(AdjustEvents::SetUserId());
    engine::preferences::SetText(PREF_ADJUST_UID, userId);
  }
  AdjustEvents::Track(AdjustEvents::SetProps());
  // An empty push token is not passed on.
  if (const std::string token = FirebaseService::Instance().PushToken(); !token.empty()) adjust.SetDeviceToken(token);
}

}  // namespace WylApp
