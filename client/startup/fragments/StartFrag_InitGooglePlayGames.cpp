#include "client/startup/fragments/StartFrag_InitGooglePlayGames.h"

#include "client/startup/fragments/StartFrag_CheckClientVersion.h"
#include "client/startup/fragments/StartFrag_PrepareGameplayServices.h"
#include "client/startup/fragments/StartFrags_Permissions.h"
#include "client/startup/StartupSequencer.h"

namespace WylApp {

void StartFrag_InitGooglePlayGames::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_AosAcquireAppPermissions, StartFrag_PrepareGameplayServices,
                            StartFrag_CheckClientVersion>(*this);
}

}  // namespace WylApp
