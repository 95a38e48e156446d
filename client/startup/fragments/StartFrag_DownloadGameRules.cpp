#include "client/startup/fragments/StartFrag_DownloadGameRules.h"

#include "client/startup/fragments/StartFrag_ZentroLogin.h"
#include "client/startup/StartupSequencer.h"

namespace WylApp {

void StartFrag_DownloadGameRules::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_ZentroLogin>(*this);
}

}  // namespace WylApp
