#include "client/startup/fragments/StartFrag_ShowAgeGateTOS.h"

#include "client/startup/fragments/StartFrags_Preparation.h"
#include "client/startup/fragments/StartFrags_Splash.h"
#include "client/startup/StartupSequencer.h"

namespace WylApp {

void StartFrag_ShowAgeGateTOS::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq
      .AddDependency<StartFrag_ShowSplashScreens, StartFrag_PrepareAtlasManager, StartFrag_PreloadSessionPrefabs>(
          *this);
}

}  // namespace WylApp
