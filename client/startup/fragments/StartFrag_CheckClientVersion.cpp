#include "client/startup/fragments/StartFrag_CheckClientVersion.h"

#include "client/startup/fragments/StartFrag_CheckNetwork.h"
#include "client/startup/fragments/StartFrag_PrepareGameplayServices.h"
#include "client/startup/fragments/StartFrag_ZentroEndpointSelect.h"
#include "client/startup/fragments/StartFrags_Permissions.h"
#include "client/startup/StartupSequencer.h"

namespace WylApp {

void StartFrag_CheckClientVersion::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_CheckNetwork, StartFrag_AosAcquireAppPermissions,
                            StartFrag_PrepareGameplayServices, StartFrag_ZentroEndpointSelect>(*this);
}

}  // namespace WylApp
