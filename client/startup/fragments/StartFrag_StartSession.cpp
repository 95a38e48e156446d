#include "client/startup/fragments/StartFrag_StartSession.h"

#include "client/startup/fragments/StartFrag_ShowAgeGateTOS.h"
#include "client/startup/fragments/StartFrag_ZentroLogin.h"
#include "client/startup/fragments/StartFrags_Services.h"
#include "client/startup/StartupSequencer.h"

namespace WylApp {

void StartFrag_StartSession::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_ShowAgeGateTOS, StartFrag_ZentroLogin, StartFrag_InitAdjust>(*this);
}

}  // namespace WylApp
