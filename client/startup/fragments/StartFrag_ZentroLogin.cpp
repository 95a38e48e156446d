#include "client/startup/fragments/StartFrag_ZentroLogin.h"

#include "client/startup/fragments/StartFrag_InitGooglePlayGames.h"
#include "client/startup/fragments/StartFrag_PrepareGameplayServices.h"
#include "client/startup/fragments/StartFrag_ZentroEndpointSelect.h"
#include "client/startup/fragments/StartFrags_Permissions.h"
#include "client/startup/fragments/StartFrags_Services.h"
#include "client/startup/StartupSequencer.h"

namespace WylApp {

void StartFrag_ZentroLogin::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq
      .AddDependency<StartFrag_ZentroEndpointSelect, StartFrag_PrepareGameplayServices, StartFrag_InitGooglePlayGames,
                     StartFrag_AosRetrieveAdvertId, StartFrag_AppleTrackingPermission, StartFrag_InitAdjust>(*this);
}

}  // namespace WylApp
