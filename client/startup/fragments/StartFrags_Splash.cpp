/*
 * Shows the splash screens and the logo by dispatching actions to the views. The end of the splash
 * screens comes back through an event of ProgressCog, which sets a flag that the sequencer polls
 * in StartFrag_UpdateUntilDone.
 */
#include "client/startup/fragments/StartFrags_Splash.h"

#include "client/startup/fragments/StartFrag_ZentroEndpointSelect.h"
#include "client/startup/ProgressCog.h"
#include "client/startup/StartupSequencer.h"
#include "client/ui/view/Dispatcher.h"

namespace WylApp {

using ReactiveViewLayer::Dispatcher;

void StartFrag_ShowSplashScreens::StartFrag_Enter(StartupSequencer& cogStartSeq) {
  if (cogStartSeq.WasDoneBefore(*this)) return;
  // Subscribes before dispatching, so that an end reported during the dispatch is not missed.
  ProgressCog::GetInstance()->onSplashscreensDone += {this, &StartFrag_ShowSplashScreens::OnSplashscreensDone};
  Dispatcher::Dispatch(ProgressShowSplashScreensAction());
}

void StartFrag_ShowSplashScreens::StartFrag_Exit(StartupSequencer&) {
  // Also runs on an abort, and after an Enter that returned early without subscribing.
  ProgressCog::GetInstance()->onSplashscreensDone -= {this, &StartFrag_ShowSplashScreens::OnSplashscreensDone};
}

bool StartFrag_ShowSplashScreens::StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float) {
  // After a restart nothing is shown and the flag stays false, so the first condition has to
  // complete the step.
  return cogStartSeq.WasDoneBefore(*this) || flagShowIsOver;
}

void StartFrag_ShowLogoLoader::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_ZentroEndpointSelect>(*this);
}

void StartFrag_ShowLogoLoader::StartFrag_Enter(StartupSequencer&) { Dispatcher::Dispatch(ProgressShowSplashLogo()); }

}  // namespace WylApp
