#include "client/startup/fragments/StartFrags_Splash.h"

#include "client/startup/fragments/StartFrag_ZentroEndpointSelect.h"
#include "client/startup/StartupSequencer.h"

namespace WylApp {

void StartFrag_ShowLogoLoader::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_ZentroEndpointSelect>(*this);
}

}  // namespace WylApp
