/*
 * Gets the asset bundles ready in stages and starts the on-demand download beside them.
 * BundleManager does the loading: after StartFrag_BundlesDownloadManifest has called Begin, the
 * bundle steps poll it through IsDone, within the update they share in BundlesStartFrag. Local
 * bundles need just the manifest, whereas the remote ones also wait for the continent context. The
 * on-demand download runs in coroutines of its own, which no step waits for.
 */
#include "client/startup/fragments/StartFrags_Content.h"

#include "client/assets/BundleManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/sdk/odr/ODRManager.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/session/NoxCriticalError.h"
#include "client/startup/fragments/StartFrag_PrepareContinentContext.h"
#include "client/startup/fragments/StartFrag_ZentroEndpointSelect.h"
#include "client/startup/fragments/StartFrag_ZentroLogin.h"
#include "client/startup/ODRCRCStore.h"
#include "client/startup/StartupSequencer.h"
#include "client/ui/window/critical/CriticalError.h"
#include "engine/core/Screen.h"

namespace WylApp {

using QueueType = BundleManager::DownloadQueueType;
using BundleState = BundleManager::State;

static void OnBundlesFailed() {
  const auto* start = StartupSequencer::GetInstance();
  // In this case the waiting step opens its own dialog in BundlesStartFrag, and the player would
  // get two messages for one failure.
  if (start && start->IsSequenceRunning() && BundleManager::Instance()->IsStartIncomplete()) return;
  Hux::CriticalError::Open("ID_FATAL_ERROR_HEADLINER", "ID_ZENTRO_FILESYSTEM_ERROR_UNKNOWN", /*showCloseButton=*/false,
                           {"OK"});
}

static bool IsOnFirstIsland() {
  // Without a continent context the result is false, so the player does not count as being on the
  // first island.
  const auto context = WorldManager::PrimaryContinentContext();
  return context && !NUEUtils::IsNUEIslandComplete(context.get());
}

void SetBundleCallbacks() {
  BundleManager::IsOnFirstIsland = IsOnFirstIsland;
  BundleManager::OnFailed = OnBundlesFailed;
  BundleManager::OnDownloadRefused = NoxCriticalError::ShowDownloadRequired;
}

bool BundlesStartFrag::StartFrag_UpdateUntilDone(StartupSequencer&, float) {
  BundleManager& bundles = *BundleManager::Instance();
  // Tested before the error, so a step whose bundles are ready or not needed can still finish
  // after BundleManager has failed.
  if (IsDone(bundles)) return true;
  // hasFailed_ keeps the dialog from opening again with each update. The step goes on returning
  // false, so the steps that depend on it stay blocked until the restart.
  if (bundles.GetState() == BundleState::Error && !hasFailed_) {
    hasFailed_ = true;
    NoxCriticalError::ShowCustomErrorChoiceDialog("ID_FATAL_ERROR_HEADLINER", "ID_ZENTRO_FILESYSTEM_ERROR_UNKNOWN", "",
                                                  {}, "OK", NoxCriticalError::OnRestartApp);
  }
  return false;
}

void StartFrag_BundlesDownloadManifest::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_ZentroLogin>(*this);
}

void StartFrag_BundlesDownloadManifest::StartFrag_Enter(StartupSequencer&) {
  // The callbacks must be in place before Begin, or a failure during that call could go
  // unreported.
  SetBundleCallbacks();
  const auto* session = NetZentroFusionCog::GetInstance();
  BundleManager::Instance()->Begin(session ? session->GetServerEndpoint() : "");
}

bool StartFrag_BundlesDownloadManifest::IsDone(BundleManager& bundles) const {
  // Relies on the order of the State enumerators: each one behind DownloadManifest counts as done.
  return bundles.GetState() > BundleState::DownloadManifest;
}

void StartFrag_BundlesMountLocal::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_BundlesDownloadManifest>(*this);
}

bool StartFrag_BundlesMountLocal::IsDone(BundleManager& bundles) const {
  return bundles.GetDownloadQueue(QueueType::Local).GetState() == DownloadQueue::State::Done;
}

void StartFrag_BundlesDownloadRemote::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_PrepareContinentContext, StartFrag_BundlesDownloadManifest>(*this);
}

bool StartFrag_BundlesDownloadRemote::IsDone(BundleManager& bundles) const {
  // Asked anew with each update, so the step can also end because the remote bundles are no longer
  // needed, without their download being complete.
  return !BundleManager::ShouldWaitForRemoteAssets() || bundles.GetState() == BundleState::Done;
}

void StartFrag_BundlesMountRemote::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_BundlesDownloadRemote>(*this);
}

bool StartFrag_BundlesMountRemote::IsDone(BundleManager& bundles) const {
  return !BundleManager::ShouldWaitForRemoteAssets() ||
         bundles.GetDownloadQueue(QueueType::Remote).GetState() == DownloadQueue::State::Done;
}

void StartFrag_DownloadOdr::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_ZentroEndpointSelect, StartFrag_ZentroLogin>(*this);
}

static engine::Routine DownloadContent() {
  Hux::Zentro::ODRManager& content = *Hux::Zentro::ODRManager::Instance();
  // Static, because the manager is given its address and uses it across the co_await, when the
  // step that started the download may be long gone.
  static ODRCRCStore checksums;
  content.SetCRCBypassStore(&checksums);
  co_await content.DownloadAndOpenWads(/*loadAssetBundles=*/true);
  content.SetCRCBypassStore(nullptr);
}

// Keeps the display on during the download, but only until the startup ends: unreachable files are retried forever.
static engine::Routine KeepDisplayOn(Hux::Coroutines::RoutineHandle download) {
  const int timeout = engine::screen::SleepTimeout();
  engine::screen::SetSleepTimeout(engine::screen::kNeverSleep);
  const auto isStarting = [] {
    // Looked up anew each frame, because the sequencer may disappear in the meantime. A missing
    // one counts as an ended startup, and the old timeout is restored.
    const auto* start = StartupSequencer::GetInstance();
    return start && start->IsSequenceRunning();
  };
  while (download.IsRunning() && isStarting()) co_await engine::NextFrame();
  engine::screen::SetSleepTimeout(timeout);
}

void StartFrag_DownloadOdr::StartFrag_Enter(StartupSequencer& cogStartSeq) {
  const auto* content = Hux::Zentro::ODRManager::Instance();
  // Nothing is started without a selected manifest, nor after a restart if this step was done
  // before, which avoids a second download beside the first.
  if (content && content->SelectedOdrManifest() && !cogStartSeq.WasDoneBefore(*this)) {
    // The inner Run starts the download and returns the handle that KeepDisplayOn watches.
    Hux::Coroutines::Run(KeepDisplayOn(Hux::Coroutines::Run(DownloadContent())));
  }
}

void StartFrag_DownloadOdrWait::StartFrag_Init(StartupSequencer& cogStartSeq) {
  // StartFrag_DownloadOdr ends without awaiting its download, so steps behind this one may run
  // before the content has arrived.
  cogStartSeq.AddDependency<StartFrag_DownloadOdr, StartFrag_ZentroLogin>(*this);
}

}  // namespace WylApp
