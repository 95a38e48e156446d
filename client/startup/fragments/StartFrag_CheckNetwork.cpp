#include "client/startup/fragments/StartFrag_CheckNetwork.h"

#include "client/startup/fragments/StartFrags_Preparation.h"
#include "client/startup/StartupSequencer.h"

namespace WylApp {

void StartFrag_CheckNetwork::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_LoadBootCriticalAssets>(*this);
}

}  // namespace WylApp
