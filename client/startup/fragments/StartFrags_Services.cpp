#include "client/startup/fragments/StartFrags_Services.h"

#include "client/startup/fragments/StartFrag_ZentroLogin.h"
#include "client/startup/fragments/StartFrags_Permissions.h"
#include "client/startup/StartupSequencer.h"

namespace WylApp {

void StartFrag_InitAdjust::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_AppleTrackingPermission, StartFrag_AosRetrieveAdvertId>(*this);
}

void StartFrag_InitHelpshift::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_ZentroLogin>(*this);
}

}  // namespace WylApp
