#include "client/startup/fragments/StartFrag_LaunchGameplay.h"

#include "client/startup/fragments/StartFrag_DownloadGameRules.h"
#include "client/startup/fragments/StartFrag_PrepareContinentContext.h"
#include "client/startup/fragments/StartFrag_PrepareGameContext.h"
#include "client/startup/fragments/StartFrag_StartSession.h"
#include "client/startup/fragments/StartFrag_ZentroLogin.h"
#include "client/startup/fragments/StartFrags_Content.h"
#include "client/startup/fragments/StartFrags_Movie.h"
#include "client/startup/StartupSequencer.h"

namespace WylApp {

void StartFrag_LaunchGameplay::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq
      .AddDependency<StartFrag_ZentroLogin, StartFrag_BundlesMountLocal, StartFrag_BundlesMountRemote,
                     StartFrag_StartSession, StartFrag_DownloadGameRules, StartFrag_DownloadOdrWait,
                     StartFrag_MovieAwaitFinish, StartFrag_PrepareContinentContext, StartFrag_PrepareGameContext>(
          *this);
}

}  // namespace WylApp
