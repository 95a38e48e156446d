/*
 * Lists the fragments that make up one run of the startup and hands each to the sequencer as a new
 * object. The sequencer's default constructor keeps this function as its registry and calls it
 * when a run begins, after announcing the start and before entering the first fragment. From then
 * on the sequencer owns the fragments. A restart discards them and calls the function again, so
 * state kept in a fragment doesn't outlive its run; what must last needs a place outside, such as
 * SharedStartupRuntimeInfo().
 */
#include "client/startup/StartupFragmentRegistry.h"

#include "client/startup/fragments/StartFrag_CheckClientVersion.h"
#include "client/startup/fragments/StartFrag_CheckNetwork.h"
#include "client/startup/fragments/StartFrag_CompileShaderVariants.h"
#include "client/startup/fragments/StartFrag_DownloadGameRules.h"
#include "client/startup/fragments/StartFrag_InitGooglePlayGames.h"
#include "client/startup/fragments/StartFrag_LaunchGameplay.h"
#include "client/startup/fragments/StartFrag_PrepareContinentContext.h"
#include "client/startup/fragments/StartFrag_PrepareGameContext.h"
#include "client/startup/fragments/StartFrag_PrepareGameplayServices.h"
#include "client/startup/fragments/StartFrag_ShowAgeGateTOS.h"
#include "client/startup/fragments/StartFrag_StartSession.h"
#include "client/startup/fragments/StartFrag_ZentroEndpointSelect.h"
#include "client/startup/fragments/StartFrag_ZentroLogin.h"
#include "client/startup/fragments/StartFrags_Content.h"
#include "client/startup/fragments/StartFrags_Movie.h"
#include "client/startup/fragments/StartFrags_Permissions.h"
#include "client/startup/fragments/StartFrags_Preparation.h"
#include "client/startup/fragments/StartFrags_Services.h"
#include "client/startup/fragments/StartFrags_Splash.h"
#include "client/startup/StartupSequencer.h"
#include "engine/scene/World.h"

namespace WylApp {

// RegisterFragment calls StartFrag_Init at once, while the fragments further down are still
// missing. Dependencies can name them all the same, because they are kept as names and checked
// against the list only after this function has returned.
void StartupFragmentRegistry::AddFragmentsForExecution(StartupSequencer& cogStartSeq) {
  // With nothing registered, the run still begins and completes within one tick, and the bar jumps
  // to the end of the startup's part.
  if (engine::World::Instance().buildScenes.empty()) return;  // a client without the game's scenes, as in some tests
  // The order counts only among fragments that become free in the same pass: they are entered in
  // the order of this list.
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_AosRetrieveAdvertId>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_AosAcquireAppPermissions>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_AppleTrackingPermission>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_BundlesDownloadManifest>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_BundlesDownloadRemote>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_BundlesMountLocal>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_BundlesMountRemote>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_CheckClientVersion>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_CheckNetwork>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_CompileShaderVariants>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_DownloadGameRules>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_DownloadOdr>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_DownloadOdrWait>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_InitAdjust>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_InitBugsnag>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_InitGooglePlayGames>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_InitHelpshift>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_InitAppsFlyer>());
  // Its place says nothing about when it begins. A fragment with dependencies waits for them even
  // if they are registered further down.
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_LaunchGameplay>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_LoadBootCriticalAssets>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_LoadScene_1Loader>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_PreloadSessionPrefabs>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_PrepareContinentContext>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_PrepareGameContext>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_PrepareGameplayServices>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_PrepareAtlasManager>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_PrepareMemoryManager>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_ReportVersionInfo>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_ShowAgeGateTOS>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_ShowLogoLoader>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_ShowSplashScreens>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_ZentroEndpointSelect>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_ZentroLogin>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_StartSession>());
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_MovieStartPlaying>());
  // The 36 registrations make each finished fragment worth 1/36 of the startup's part of the bar.
  // Registering a type twice throws; leaving one out lets its dependents go ahead without it, with
  // an error in the log.
  cogStartSeq.RegisterFragment(std::make_unique<StartFrag_MovieAwaitFinish>());
}

}  // namespace WylApp
