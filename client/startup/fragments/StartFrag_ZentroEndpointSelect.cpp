/*
 * Points the network session at the backend named by the packaged ServerEnv, once the splash
 * screens and the advertising ID step are done. The whole job is done within one update, which
 * sets the release mode and the reported stage before the endpoint. A separate entry point lets a
 * selection screen replace that endpoint.
 */
#include "client/startup/fragments/StartFrag_ZentroEndpointSelect.h"

#include <stdexcept>
#include <utility>

#include "client/core/runtime/BugsnagNox.h"
#include "client/session/BuildConstants.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/startup/fragments/StartFrags_Permissions.h"
#include "client/startup/fragments/StartFrags_Splash.h"
#include "client/startup/ProgressActions.h"
#include "client/startup/StartupSequencer.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/render/DeveloperSettings.h"

namespace WylApp {

void StartFrag_ZentroEndpointSelect::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_ShowSplashScreens, StartFrag_AosRetrieveAdvertId>(*this);
}

bool StartFrag_ZentroEndpointSelect::StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float) {
  // A restart skips everything below, so it does not overwrite a backend picked through
  // SelectorSelectionSelected with the packaged one.
  if (cogStartSeq.WasDoneBefore(*this)) return true;
  ReactiveViewLayer::Dispatcher::Dispatch(ProgressHideSplashScreensAction());
  const ServerEnv env = ServerEnv::Packaged();
  if (env.Url.empty()) throw std::runtime_error("the package names no backend");
  NetZentroFusionCog& session = *NetZentroFusionCog::GetInstance();
  session.SetReleaseMode(!DeveloperSettings::Instance().isOn);
  BugsnagNox::ReleaseStage(env.Name);
  session.SetServerEndpoint(env.Url);
  return true;
}

void StartFrag_ZentroEndpointSelect::SelectorSelectionSelected(const std::string& endpointUrl) {
  if (std::exchange(flagSelectorSelectionSelected, true)) return;
  NetZentroFusionCog::GetInstance()->SetServerEndpoint(endpointUrl);
}

}  // namespace WylApp
