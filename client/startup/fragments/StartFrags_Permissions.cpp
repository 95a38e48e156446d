#include "client/startup/fragments/StartFrags_Permissions.h"

#include "client/startup/fragments/StartFrag_CheckNetwork.h"
#include "client/startup/StartupSequencer.h"

namespace WylApp {

void StartFrag_AosRetrieveAdvertId::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_CheckNetwork>(*this);
}

void StartFrag_AosAcquireAppPermissions::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_CheckNetwork>(*this);
}

}  // namespace WylApp
