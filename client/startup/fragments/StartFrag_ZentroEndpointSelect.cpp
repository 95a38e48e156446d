#include "client/startup/fragments/StartFrag_ZentroEndpointSelect.h"

#include "client/startup/fragments/StartFrags_Permissions.h"
#include "client/startup/fragments/StartFrags_Splash.h"
#include "client/startup/StartupSequencer.h"

namespace WylApp {

void StartFrag_ZentroEndpointSelect::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_ShowSplashScreens, StartFrag_AosRetrieveAdvertId>(*this);
}

}  // namespace WylApp
