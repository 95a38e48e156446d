/*
 * Plays the arrival of a new commander and then introduces the commander in a popup. OnStart
 * copies the input from CinematicManager, shows the matching figure and pauses the queue of other
 * screens. Finish and Skip both lead to ShowCommander, whose popup ends the cinematic when it is
 * closed. OnDestroy closes the overlay, returns the camera, ends the pause and reports completion,
 * whichever way was taken.
 */
#include "client/region/celebrations/CommanderUnlockCinematic.h"

#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/region/celebrations/NewCommanderPopup.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/TransitionOverlay.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"
#include "engine/scene/World.h"

REGISTER_CLASS(CommanderUnlockCinematic, Wyl::Region::Cinematics::RegionCinematic);

using ReactiveViewLayer::Dispatcher;

static constexpr const char* kUnlockedOverlay = "CommanderUnlockedOverlay";

void CommanderUnlockCinematic::OnStart() {
  constexpr float kQueuePauseSeconds = 900;
  const WylApp::CinematicManager& cinematics = WylApp::CinematicManager::Instance();
  sceneName = cinematics.COMMANDER_UNLOCK_CINE;
  RegionCinematic::OnStart();
  // Copied, so that the popup and the camera move later do not depend on what CinematicManager
  // holds by then.
  if (const auto* data = cinematics.cinematicData.GetIf<CommanderUnlockData>()) data_ = *data;
  if (!data_) {
    engine::log::Error("cinematicData in CinematicManager is either null or not of type CommanderUnlockData");
    engine::World::Instance().UnloadScene(sceneName);
    return;
  }
  ShowHero();
  // Read before Begin hands the camera to the timeline, so that ReturnCamera can restore the
  // player's zoom.
  if (groundCamera) cachedZoom = groundCamera->CurrentZoom();
  if (auto* surfaces = UISurfaceQueueManager::Instance()) animationId = surfaces->PauseQueue(kQueuePauseSeconds);
  if (auto* overlay = TransitionOverlay::Instance()) overlay->TransitionSquint(0.75f);
}

// Commanders without a model of their own are played by the generic figure "Anybody".
void CommanderUnlockCinematic::ShowHero() {
  const engine::SceneObject* heroes = Owner().Find("Hero");
  engine::SceneObject* hero = heroes ? heroes->Find(data_->commanderId) : nullptr;
  // Without a figure named after the commander, "Anybody" is left as the scene has it.
  if (!hero) return;
  hero->SetActive(true);
  if (engine::SceneObject* anybody = heroes->Find("Anybody")) anybody->SetActive(false);
}

void CommanderUnlockCinematic::Begin() {
  constexpr float kSecondsUntilOverlay = 10;
  RegionCinematic::Begin();
  After(kSecondsUntilOverlay, [this] { ShowOverlay(); });
}

// Runs 10 seconds after Begin. The cinematic may have been skipped by then, and the overlay must
// not open over what follows.
void CommanderUnlockCinematic::ShowOverlay() {
  if (WylApp::CinematicStore::IsPlaying()) {
    Hux::WindowManager::Instance()->Open(QueltWindowLayer::Overlay(), kUnlockedOverlay);
  }
}

// Checks the stack first, because both ShowCommander and OnDestroy call this and the overlay may
// be closed already or not yet open.
static void CloseOverlay() {
  auto* windows = Hux::WindowManager::Instance();
  if (windows && windows->IsInStack(QueltWindowLayer::Overlay(), kUnlockedOverlay)) {
    windows->Close(QueltWindowLayer::Overlay(), kUnlockedOverlay);
  }
}

void CommanderUnlockCinematic::ShowCommander() {
  CloseOverlay();
  NotifyEnded(sceneName);
  Dispatcher::Dispatch(OnNewCommanderPopup());
  NewCommanderPopup::Open(data_->commanderId, {this, &CommanderUnlockCinematic::ClosePopup});
}

void CommanderUnlockCinematic::Finish() {
  constexpr float kSecondsUntilCovered = 1;
  if (auto* overlay = TransitionOverlay::Instance()) overlay->TransitionUnSquint(0.5f);
  ShowCommander();
  // The camera moves a second after the popup was opened, so that the popup hides the change. A
  // zero endCameraPos leaves the camera where ReturnCamera put it.
  After(kSecondsUntilCovered, [this] {
    ReturnCamera(cachedZoom);
    if (groundCamera && data_->endCameraPos != engine::Vector3(0)) {
      groundCamera->MoveTo(data_->endCameraPos, groundCamera->TargetZoom(), 0.5f);
    }
  });
}

void CommanderUnlockCinematic::Skip() {
  constexpr float kSecondsUntilBlack = 0.8f;
  if (auto* overlay = TransitionOverlay::Instance()) {
    overlay->TransitionInOut(0.8f, 1.5f, 0.8f, engine::Color(0, 0, 0, 1), /*disableInput=*/true);
  }
  // Waits out the first 0.8 seconds of the transition, so that the popup appears and the camera
  // jumps behind black.
  After(kSecondsUntilBlack, [this] {
    ShowCommander();
    ReturnCamera(cachedZoom);
  });
}

// Reports the end even if the cinematic is interrupted, because listeners wait for it.
void CommanderUnlockCinematic::OnDestroy() {
  CloseOverlay();
  // Has no effect if Finish or Skip has already returned the camera.
  ReturnCamera(cachedZoom);
  RegionCinematic::OnDestroy();
  if (auto* surfaces = UISurfaceQueueManager::Instance()) surfaces->Finish(animationId);
  Dispatcher::Dispatch(CommanderUnlockSequenceComplete());
}

// Lets tutorial rules ask for the class of the commander being unlocked. Without cinematic data or
// with an unknown commander the answer is false.
static const NUEStatus isUnlockingClass("UnlockCommanderType", [](NUEStatus::Requirement requirement) {
  const auto* data = WylApp::CinematicManager::Instance().cinematicData.GetIf<CommanderUnlockData>();
  const auto* commander = data ? RulesFacade::Instance().GetCommanderConfig(data->commanderId) : nullptr;
  return commander && commander->classId == requirement.Text();
});
