/*
 * Stages the opening of the commons with villagers who light a fire, or shows them idle beside it
 * if the commons is already unlocked. StartCelebration runs the Celebrate routine, which poses the
 * villagers, lights the fire, reports the climax and at last calls End. The finished callback is
 * taken out of its field before it is called, by Celebrate or by End, whichever comes first, so it
 * runs once.
 */
#include "client/region/celebrations/StrongholdUnlockCelebrationController.h"

#include "client/fx/AudioManager.h"
#include "client/fx/VFXManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/ui/UISurfaceQueueManager.h"

namespace Wyl::UI::Region::Components {

REGISTER_CLASS(StrongholdUnlockCelebrationController, engine::Component);

StrongholdUnlockCelebrationController::StrongholdUnlockCelebrationController()
    : UnlockCelebration(WylApp::CinematicManager::SH_UNLOCK_CINE) {}

void StrongholdUnlockCelebrationController::OnStart() {
  if (!prefabsParent) return;
  if (LocalPlayerUtils::HasBase() && LocalPlayerUtils::IsUnlocked("CommonsTehlani")) {
    Pose("StrongholdIdle");
  } else {
    // Stays hidden until Pose switches it on at the opening.
    prefabsParent->SetActive(false);
  }
}

void StrongholdUnlockCelebrationController::Pose(const std::string& state) {
  prefabsParent->SetActive(true);
  villagers.front()->EnableTorch(true);
  for (std::size_t i = 0; i < villagers.size(); ++i) {
    // The animator's flags are numbered from 1: "StrongholdIdle" with three villagers sets
    // StrongholdIdle1, StrongholdIdle2 and StrongholdIdle3. The list must not be empty, since the
    // first villager gets the torch.
    villagers[i]->animator->SetBool(state + std::to_string(i + 1), /*value=*/true);
  }
}

void StrongholdUnlockCelebrationController::StartCelebration(const std::string& focusKey,
                                                             const CelebrationHasFinishedDelegate& finishedCallback) {
  celebrationFinishedCallback = finishedCallback;
  Begin(focusKey);
  StopRoutine(cinematic_);
  cinematic_ = StartRoutine(Celebrate());
}

void StrongholdUnlockCelebrationController::ShowVillagers(bool isShown) {
  for (const auto& villager : villagers) {
    // Hides just the mesh, so the villager stays active and can take its pose unseen.
    if (villager && villager->characterMesh) villager->characterMesh->SetActive(isShown);
  }
}

void StrongholdUnlockCelebrationController::OnSkip() {
  // A skip in the first quarter of a second would otherwise leave the villagers invisible.
  ShowVillagers(true);
  Skip({this, &StrongholdUnlockCelebrationController::End});
}

engine::Routine StrongholdUnlockCelebrationController::Celebrate() {
  constexpr float kSecondsUntilVillagers = 0.25f, kSecondsUntilFire = 3.25f, kSecondsUntilBright = 1.5f,
                  kSecondsUntilQueueResumes = 0.7f, kLastLookSeconds = 2.6f;
  // With villagers, the climax comes after 0.25 + 3.25 + 1.5 = 5 seconds; without them, at once.
  // The queue resumes 0.7 seconds after it, and End follows another 2.6 seconds later, 8.3 seconds
  // from the start.
  if (prefabsParent) {
    WylGameplay::AudioManager::Play("ui_tehlani_stronghold_unlock");
    ShowVillagers(false);  // the villagers stay hidden until they have taken their poses
    Pose("StrongholdUnlock");
    co_await engine::Seconds(kSecondsUntilVillagers);
    ShowVillagers(true);
    co_await engine::Seconds(kSecondsUntilFire);
    vfxFireStart->SetActive(true);
    co_await engine::Seconds(kSecondsUntilBright);
    villagers.front()->EnableTorch(false);
  }
  // Checked apart from prefabsParent, because a town without villagers can still have an object
  // that marks the place for this effect.
  if (vfxFireStart) {
    VFXManager::CreateFX("vfx_ui_buildingPlacementWorld", vfxFireStart->Position(), engine::kNoRotation, {30, 35, 10},
                         {}, /*max=*/1000);
  }
  EndCinematic();
  if (const auto finished = std::exchange(celebrationFinishedCallback, {})) finished();
  co_await engine::Seconds(kSecondsUntilQueueResumes);
  if (auto* surfaces = UISurfaceQueueManager::Instance()) surfaces->Finish(finishAnimationId);
  co_await engine::Seconds(kLastLookSeconds);
  End();
}

void StrongholdUnlockCelebrationController::End() {
  UnlockCelebration::End();
  // Still set if the celebration was skipped or the town was left before the climax; the caller is
  // waiting for it in those cases too.
  if (const auto finished = std::exchange(celebrationFinishedCallback, {})) finished();
}

}  // namespace Wyl::UI::Region::Components
