/*
 * Starts the outside services that the game reports to, as steps of the startup. The steps that
 * call a service's own code do so inside TryService, so a service that throws is reported and the
 * startup goes on. Those steps also return early when the sequencer says they were done before, so
 * a restart does not start a service twice. The AppsFlyer step calls no service: it looks for its
 * receiver in the world and creates it if there is none.
 */
#include "client/startup/fragments/StartFrags_Services.h"

#include "client/core/runtime/Version.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/ExternalServices.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/sdk/services/AttributionServices.h"
#include "client/session/BuildConstants.h"
#include "client/startup/fragments/StartFrag_ZentroLogin.h"
#include "client/startup/fragments/StartFrags_Permissions.h"
#include "client/startup/PyxAttributionManager.h"
#include "client/startup/StartupSequencer.h"
#include "engine/scene/World.h"

namespace WylApp {

// The exception ends `step` where it was thrown, so later calls in the same step are skipped. The
// catch-all also covers exceptions that do not derive from std::exception.
void TryService(std::string_view what, const std::function<void()>& step) {
  try {
    step();
  } catch (...) {
    WylCommon::WylLogger::GetLogger<StartupSequencer>().ReportException(std::current_exception(), /*suppressed=*/true,
                                                                        what);
  }
}

void StartFrag_InitAdjust::StartFrag_Init(StartupSequencer& cogStartSeq) {
  // Enter reads the advertising ID a single time, so the steps named here have to be finished by
  // then.
  cogStartSeq.AddDependency<StartFrag_AppleTrackingPermission, StartFrag_AosRetrieveAdvertId>(*this);
}

void StartFrag_InitAdjust::StartFrag_Enter(StartupSequencer& cogStartSeq) {
  if (cogStartSeq.WasDoneBefore(*this)) return;
  TryService("the attribution service", [] {
    auto& adjust = Hux::Zentro::AdjustService::Instance();
    // Parameters are added before Start, so that they are in place when the service begins.
    adjust.AddSessionCallbackParameter("mac_address", Hux::Version::GetMACAddress());
    adjust.AddSessionCallbackParameter("android_id", Hux::Version::GetAndroidDeviceID());
    const std::string& advertisingId = Hux::Version::AndroidAdvertisingId;
    if (!advertisingId.empty()) adjust.AddSessionCallbackParameter("advertising_id", advertisingId);
    adjust.Start(BuildConstants::AdjustAppToken());
  });
}

void StartFrag_InitAppsFlyer::StartFrag_Enter(StartupSequencer&) {
  // The object outlives scene changes, so after a restart this finds it and no second receiver is
  // added.
  if (engine::World::Instance().Find(AppsFlyerCallbacks::kName)) return;
  engine::SceneObject* object = engine::SceneObject::Create(AppsFlyerCallbacks::kName);
  object->KeepAcrossScenes();
  object->Add<AppsFlyerCallbacks>();
}

void StartFrag_InitHelpshift::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_ZentroLogin>(*this);
}

void StartFrag_InitHelpshift::StartFrag_Enter(StartupSequencer& cogStartSeq) {
  const Hux::Zentro::User* user = Hux::Zentro::Hub::Instance()->LoginManager->LocalUser();
  if (cogStartSeq.WasDoneBefore(*this) || !user) return;
  TryService("customer support", [&] {
    auto& support = Hux::Zentro::SupportService::Instance();
    support.Start("ShellOptionsPopup");
    support.Login(user->EidHS, user->Name);
    const std::string token = Hux::Zentro::FirebaseService::Instance().PushToken();
    // Without a push token yet, support still starts and the player is still logged in there.
    if (!token.empty()) support.RegisterDeviceToken(token);
  });
}

}  // namespace WylApp
