/*
 * Switches the map camera between modes. Changes that involve the overview run as a routine on a
 * temporary object: it closes a cover, dispatches the new mode while nothing can be seen, and
 * opens the cover again. Other changes are dispatched at once.
 */
#include "client/world/camera/CameraModeTransition.h"

#include "client/modes/VisualTransitionCog.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/camera/WorldCameraStore.h"
#include "engine/scene/World.h"

using ReactiveViewLayer::Dispatcher;
using WylGameplay::TransitionType;

static engine::Ref<CameraModeTransition> runningTransition;

void CameraModeTransition::Transition(GroundCameraDirector& director, WorldCameraMode source,
                                      WorldCameraMode destination, std::optional<engine::Vector3> lookAt) {
  if (source != WorldCameraMode::Overview && destination != WorldCameraMode::Overview) {
    return Dispatcher::Dispatch(SetCameraMode{destination, lookAt});
  }
  if (runningTransition) return;  // this is called each frame until clouds cover the screen and the camera moves
  // A pinch in progress is ended and input blocked, so that the player can't move the camera while
  // the cover closes.
  director.StopZoomDelta();
  director.DisableInput();
  Dispatcher::Dispatch(StartCameraTransition{destination});
  auto* transition = engine::SceneObject::Create("CameraModeTransition")->Add<CameraModeTransition>();
  transition->director_ = &director;
  transition->destination = destination;
  transition->worldPos = lookAt;
  transition->transitionType = source == WorldCameraMode::Overview ? TransitionType::PushIn : TransitionType::PullOut;
  // Makes repeated calls return early until Run destroys the object, which turns this reference
  // null.
  runningTransition = transition;
  transition->StartRoutine(transition->Run());
}

engine::Routine CameraModeTransition::Run() {
  constexpr int kFramesCovered = 4;
  auto& cover = *WylGameplay::VisualTransitionCog::GetInstance();
  cover.StartTransition(transitionType);
  while (cover.IsTransitionPlaying()) co_await engine::NextFrame();
  Dispatcher::Dispatch(SetCameraMode{destination, worldPos});
  // Read right after the dispatch: if the store is not transitioning now, it did not accept the
  // mode and will not enable input later.
  const bool isRefused = !WorldCameraStore::Instance().GetState()->isTransitioningModes();
  if (isRefused && director_) director_->EnableInput();  // otherwise the store enables it when the camera has arrived
  // The cover stays closed for four more frames after the mode change.
  for (int frame = 0; frame < kFramesCovered; ++frame) co_await engine::NextFrame();
  cover.ContinueTransition();
  while (cover.IsTransitionPlaying()) co_await engine::NextFrame();
  cover.StopTransition();
  engine::Destroy(&Owner());
}
