#include "client/startup/fragments/StartFrags_Movie.h"

#include "client/startup/fragments/StartFrag_ShowAgeGateTOS.h"
#include "client/startup/fragments/StartFrag_ZentroLogin.h"
#include "client/startup/fragments/StartFrags_Content.h"
#include "client/startup/fragments/StartFrags_Preparation.h"
#include "client/startup/fragments/StartFrags_Splash.h"
#include "client/startup/StartupSequencer.h"

namespace WylApp {

void StartFrag_MovieStartPlaying::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_ShowSplashScreens, StartFrag_ZentroLogin, StartFrag_ShowAgeGateTOS,
                            StartFrag_PreloadSessionPrefabs, StartFrag_BundlesMountLocal>(*this);
}

void StartFrag_MovieAwaitFinish::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_MovieStartPlaying>(*this);
}

}  // namespace WylApp
