/*
 * Prepares what the first screens need: texts, the loader scene, the UI atlases and the session
 * prefabs. The dependencies set the order, with the atlases and prefabs coming after the login.
 * After a restart, WasDoneBefore skips work whose result is still there, while the parts that
 * depend on the player run again. The steps for the scene and the atlases wait in their updates,
 * whereas the other steps do their work in StartFrag_Enter.
 */
#include "client/startup/fragments/StartFrags_Preparation.h"

#include "client/core/runtime/Version.h"
#include "client/core/text/Localizer.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/startup/fragments/StartFrag_DownloadGameRules.h"
#include "client/startup/fragments/StartFrag_PrepareGameplayServices.h"
#include "client/startup/fragments/StartFrag_ZentroLogin.h"
#include "client/startup/fragments/StartFrags_Content.h"
#include "client/startup/MemoryManager.h"
#include "client/startup/ProgressCog.h"
#include "client/startup/StartupSequencer.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/text/TextSetup.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/widgets/UIAtlasManager.h"
#include "client/world/camera/CameraCapture.h"

namespace WylApp {

using ReactiveViewLayer::Dispatcher;

void StartFrag_LoadBootCriticalAssets::StartFrag_Enter(StartupSequencer& cogStartSeq) {
  const auto language = Hux::Version::GetDefaultLanguageFromLanguageCode();
  // After a restart the texts stay as they are. On the first start they are set up just if the
  // Localizer does not have the device's language yet.
  if (!cogStartSeq.WasDoneBefore(*this) && Hux::Localizer::Current() != language) Hux::SetUpTexts(language);
}

void StartFrag_LoadScene_1Loader::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_LoadBootCriticalAssets>(*this);
}

void StartFrag_LoadScene_1Loader::StartFrag_Enter(StartupSequencer& cogStartSeq) {
  if (cogStartSeq.WasDoneBefore(*this)) return;
  // Attached before the scene is queued, so the event cannot be missed however fast the scene
  // loads.
  SceneStacker::GetInstance()->AttachEarlobe(this);
  SceneStacker::GetInstance()->QueueSceneForLoading(SCENE_NAME);
}

bool StartFrag_LoadScene_1Loader::StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float) {
  // After a restart no scene was queued, so flagSceneLoaded stays false in the new step and
  // WasDoneBefore has to end it.
  return cogStartSeq.WasDoneBefore(*this) || flagSceneLoaded;
}

void StartFrag_LoadScene_1Loader::StartFrag_Exit(StartupSequencer&) {
  SceneStacker::GetInstance()->DetachEarlobe(this);
}

void StartFrag_LoadScene_1Loader::SceneFlow_Event(enSceneTransitionNotices flowEvent, int) {
  // The scene is not compared, so a raw load that finishes between StartFrag_Enter and
  // StartFrag_Exit sets the flag.
  if (flowEvent == SCENETRANS_RawLoadDone) flagSceneLoaded = true;
}

void StartFrag_PrepareMemoryManager::StartFrag_Enter(StartupSequencer&) { MemoryManager::Init(); }

void StartFrag_PrepareAtlasManager::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_PrepareGameplayServices, StartFrag_ZentroLogin, StartFrag_DownloadOdrWait>(*this);
}

void StartFrag_PrepareAtlasManager::StartFrag_Enter(StartupSequencer& cogStartSeq) {
  Hux::UIAtlasManager& atlases = *Hux::UIAtlasManager::Instance();
  if (!cogStartSeq.WasDoneBefore(*this)) atlases.RunConfig("TrackAll");
  // Runs again after a restart, unlike TrackAll, because the player may have switched to another
  // faction. The faction has to be known by now, hence the dependency on the login.
  atlases.RunConfig("FrontEnd", LocalPlayerUtils::Faction());
}

bool StartFrag_PrepareAtlasManager::StartFrag_UpdateUntilDone(StartupSequencer&, float) {
  return !Hux::UIAtlasManager::Instance()->IsAnyTrackedLoading();
}

void StartFrag_PrepareAtlasManager::StartFrag_Exit(StartupSequencer&) {
  Dispatcher::Dispatch(MarkDownloadProgressComplete{ProgressFlags::PrepareAtlas});
}

void StartFrag_PreloadSessionPrefabs::StartFrag_Init(StartupSequencer& cogStartSeq) {
  // The atlases have finished loading before the prefabs are preloaded.
  // StartFrag_MovieStartPlaying in turn waits for this step.
  cogStartSeq.AddDependency<StartFrag_PrepareAtlasManager, StartFrag_DownloadGameRules, StartFrag_ZentroLogin>(*this);
}

void StartFrag_PreloadSessionPrefabs::StartFrag_Enter(StartupSequencer&) {
  CameraCapture::Init();
  StyleGuide::PreloadPrefabs();
  CostItemFactory::PreloadPrefabs();
  ProgressCog::PreloadFactionSelectPrefabs();
}

void StartFrag_PreloadSessionPrefabs::StartFrag_Exit(StartupSequencer&) {
  Dispatcher::Dispatch(MarkDownloadProgressComplete{ProgressFlags::PreloadPrefabs});
}

}  // namespace WylApp
