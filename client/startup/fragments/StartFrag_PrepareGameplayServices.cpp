/*
 * Sets up settings, assets, windows, atlases and the cache directory in a routine that is spread
 * over several frames. StartFrag_Enter creates the routine, the update steps it until it ends, and
 * StartFrag_Exit reports the progress. The stages run strictly in order, and those that wait give
 * the frame back instead of blocking.
 */
#include "client/startup/fragments/StartFrag_PrepareGameplayServices.h"

#include "client/assets/Assets.h"
#include "client/assets/download/Cache.h"
#include "client/core/runtime/LoadTimeProfiler.h"
#include "client/core/runtime/Options.h"
#include "client/core/runtime/Version.h"
#include "client/session/ErrorReporterCog.h"
#include "client/startup/fragments/StartFrag_CheckNetwork.h"
#include "client/startup/fragments/StartFrag_ZentroEndpointSelect.h"
#include "client/startup/fragments/StartFrags_Preparation.h"
#include "client/startup/ProgressActions.h"
#include "client/startup/StartupPreferencesAndOverrides.h"
#include "client/startup/StartupSequencer.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/widgets/UIAtlasManager.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/render/DeveloperSettings.h"
#include "engine/core/Text.h"
#include "engine/platform/Window.h"

namespace WylApp {
namespace {

constexpr const char* kServicesSegment = "PrepareGameplayServices";  // name in the LoadTimeProfiler

void PrepareWindows() {
  // The toolkit root is searched among the parents of the UI root, so the window manager must
  // already have its UI root here.
  ScreenRatioManager::Instance().Initialize(
      *Hux::WindowManager::Instance()->GetUiRoot()->GetInParents<toolkit::Root>());
  ErrorReporterCog::GetInstance()->WindowManagerAvailable(true);
}

// The braces limit the life of each profiler segment to its stage, so frames spent waiting count
// towards the stage that waits. The last segment lives until the routine ends.
engine::Routine PrepareServices() {
  {
    const LoadTimeProfiler::Segment segment(kServicesSegment, "FRAGSTAT_ConfigureAppSettings");
    // If developer settings are off, runsInBackground keeps its value.
    if (DeveloperSettings::Instance().isOn) {
      engine::Window::runsInBackground = StartupSequencer::PrefsStartupOverrides().PlayerRunInBackground;
    }
    const std::string country = engine::ToLower(Hux::Version::GetCountryCode());
    // The code is lowercased first, so US and us both give 1, while DE gives 0.
    Hux::Options::defaultUnit = country == "us" || country == "uk" ? 1 : 0;
  }
  {
    const LoadTimeProfiler::Segment segment(kServicesSegment, "FRAGSTAT_QueltAssets");
    while (!Hux::Assets::IsInitialized()) co_await engine::NextFrame();  // mounting has already begun
  }
  {
    const LoadTimeProfiler::Segment segment(kServicesSegment, "FRAGSTAT_WindowManagerPrepare");
    PrepareWindows();
  }
  {
    const LoadTimeProfiler::Segment segment(kServicesSegment, "FRAGSTAT_TextureManagerPrepare");
    // Both configurations are started before the wait, so one loop covers the tracked loading of
    // both.
    Hux::UIAtlasManager::Instance()->RunConfig("TrackInitPhase");
    Hux::UIAtlasManager::Instance()->RunConfig("InitPhase");
    while (Hux::UIAtlasManager::Instance()->IsAnyTrackedLoading()) co_await engine::NextFrame();
  }
  const LoadTimeProfiler::Segment segment(kServicesSegment, "FRAGSTAT_CoreCachePrepare");
  Hux::Cache::EnsureCacheDirExists();
}

}  // namespace

void StartFrag_PrepareGameplayServices::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_LoadBootCriticalAssets, StartFrag_CheckNetwork, StartFrag_ZentroEndpointSelect,
                            StartFrag_LoadScene_1Loader>(*this);
}

void StartFrag_PrepareGameplayServices::StartFrag_Enter(StartupSequencer& cogStartSeq) {
  // After a restart the earlier results still hold, so no new routine is created.
  if (!cogStartSeq.WasDoneBefore(*this)) steps_ = PrepareServices();
}

void StartFrag_PrepareGameplayServices::StartFrag_Exit(StartupSequencer&) {
  // This does not depend on whether the routine ran, so a restart that skipped it marks the
  // progress as well.
  ReactiveViewLayer::Dispatcher::Dispatch(MarkDownloadProgressComplete{ProgressFlags::PrepareGameplay});
}

}  // namespace WylApp
