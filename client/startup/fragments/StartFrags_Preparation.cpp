#include "client/startup/fragments/StartFrags_Preparation.h"

#include "client/startup/fragments/StartFrag_DownloadGameRules.h"
#include "client/startup/fragments/StartFrag_PrepareGameplayServices.h"
#include "client/startup/fragments/StartFrag_ZentroLogin.h"
#include "client/startup/fragments/StartFrags_Content.h"
#include "client/startup/StartupSequencer.h"

namespace WylApp {

void StartFrag_LoadScene_1Loader::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_LoadBootCriticalAssets>(*this);
}

void StartFrag_PrepareAtlasManager::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_PrepareGameplayServices, StartFrag_ZentroLogin, StartFrag_DownloadOdrWait>(*this);
}

void StartFrag_PreloadSessionPrefabs::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_PrepareAtlasManager, StartFrag_DownloadGameRules, StartFrag_ZentroLogin>(*this);
}

}  // namespace WylApp
