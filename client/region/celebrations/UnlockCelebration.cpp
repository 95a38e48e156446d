/*
 * Puts the town into cinematic mode and takes it out again. One flag covers the film and another
 * the whole celebration, which may go on with a popup after the film. A subclass calls Begin, then
 * EndCinematic when the film is over, and finally End. The functions that end something clear
 * their flag first, so calling them again does nothing.
 */
#include "client/region/celebrations/UnlockCelebration.h"

#include "client/progression/quests/region/QuestCameraController.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/startup/cinematics/CinematicStore.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/TransitionOverlay.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "engine/core/SetIfChanged.h"

using ReactiveViewLayer::Dispatcher;
using WylApp::CinematicStore;

void UnlockCelebration::Begin(const std::string& focusKey) {
  constexpr float kTimeoutSeconds = 900, kSquint = 0.75f;
  if (!focusKey.empty()) focusKey_ = focusKey;
  auto* surfaces = UISurfaceQueueManager::Instance();
  // Pauses the queue only for the first Begin. A celebration that takes over must not replace the
  // id, which End needs to lift the pause.
  if (engine::SetIfChanged(isPlaying_, /*value=*/true) && surfaces)
    finishAnimationId = surfaces->PauseQueue(kTimeoutSeconds);
  NoxPopup::SetHudWithoutPopups(HUDVisibilityFlags::None);
  CalloutUI::HidePointers();
  if (auto* overlay = TransitionOverlay::Instance()) overlay->TransitionSquint(kSquint);
  // On a takeover the film counts as still running, so listeners hear one start and the store's
  // handler is added once.
  if (std::exchange(isCinematicPlaying_, true)) return;
  Dispatcher::Dispatch(WylApp::CinematicStarted{name_});
  CinematicStore::Instance().onChanged += {this, &UnlockCelebration::CheckIfShouldSkipCinematic};
}

void UnlockCelebration::EndCinematic() {
  if (!std::exchange(isCinematicPlaying_, false)) return;
  CinematicStore::Instance().onChanged -= {this, &UnlockCelebration::CheckIfShouldSkipCinematic};
  // After a skip the overlay is left alone, because Skip runs its own fade on it.
  if (auto* overlay = TransitionOverlay::Instance(); overlay && !CinematicStore::ShouldSkip()) {
    overlay->TransitionUnSquint(0.5f, /*disableInput=*/true);
  }
  Dispatcher::Dispatch(WylApp::CinematicEnded{name_});
}

void UnlockCelebration::EnableInput() {
  if (auto* overlay = TransitionOverlay::Instance()) overlay->EnableInput();
}

void UnlockCelebration::End() {
  EndCinematic();
  if (!std::exchange(isPlaying_, false)) return;
  EnableInput();
  if (auto* surfaces = UISurfaceQueueManager::Instance()) surfaces->Finish(finishAnimationId);
  NoxPopup::SetHudWithoutPopups(HUDVisibilityFlags::Default);
  // Clears the key as well, so that a later celebration without a focus does not release this one
  // again.
  QuestCameraController::Release(std::exchange(focusKey_, {}), /*returnToPreviousLookAt=*/false);
}

void UnlockCelebration::CheckIfShouldSkipCinematic() {
  if (CinematicStore::ShouldSkip()) OnSkip();
}

void UnlockCelebration::Skip(engine::Action<> onEnded) {
  // Stops the film's routine, which could otherwise reach its own ending during the fade.
  StopRoutine(cinematic_);
  if (auto* overlay = TransitionOverlay::Instance()) {
    overlay->TransitionInOut(0.4f, 0.3f, 0.4f, engine::Color(0, 0, 0, 1), /*disableInput=*/true);
  }
  cinematic_ = StartRoutine([this, onEnded = std::move(onEnded)]() -> engine::Routine {
    co_await engine::Seconds(0.3f);
    EndCinematic();
    EnableInput();
    onEnded();
  });
}
