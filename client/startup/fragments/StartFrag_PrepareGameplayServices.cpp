#include "client/startup/fragments/StartFrag_PrepareGameplayServices.h"

#include "client/startup/fragments/StartFrag_CheckNetwork.h"
#include "client/startup/fragments/StartFrag_ZentroEndpointSelect.h"
#include "client/startup/fragments/StartFrags_Preparation.h"
#include "client/startup/StartupSequencer.h"

namespace WylApp {

void StartFrag_PrepareGameplayServices::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_LoadBootCriticalAssets, StartFrag_CheckNetwork, StartFrag_ZentroEndpointSelect,
                            StartFrag_LoadScene_1Loader>(*this);
}

}  // namespace WylApp
