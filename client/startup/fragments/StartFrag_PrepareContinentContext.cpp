/*
 * Drives the worker that loads the continent, once the game context is ready, and settles the
 * remote download when the fragment is left. Aborting takes the same way out, so the exit must
 * cope with a worker that has not finished.
 */
#include "client/startup/fragments/StartFrag_PrepareContinentContext.h"

#include "client/assets/BundleManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxCriticalError.h"
#include "client/startup/fragments/StartFrag_PrepareGameContext.h"
#include "client/startup/StartupSequencer.h"

namespace WylApp {

void StartFrag_PrepareContinentContext::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_PrepareGameContext>(*this);
}

bool StartFrag_PrepareContinentContext::StartFrag_UpdateUntilDone(StartupSequencer&, float) {
  // Without a faction the worker is not polled and the startup goes on.
  return LocalPlayerUtils::Faction().empty() || prepareContinentWorker.UpdateUntilDone();
}

void StartFrag_PrepareContinentContext::StartFrag_Exit(StartupSequencer&) {
  prepareContinentWorker.Exit();
  if (!BundleManager::IsCellularMode() || !BundleManager::ShouldWaitForRemoteAssets()) return;
  BundleManager& bundles = *BundleManager::Instance();
  // An empty queue needs no question and is accepted at once.
  if (bundles.GetDownloadQueue(BundleManager::DownloadQueueType::Remote).GetDownloadSize() > 0) {
    NoxCriticalError::ShowDownloadRequired();
  } else {
    bundles.AcceptRemoteDownload();
  }
}

}  // namespace WylApp
