#include "client/startup/cinematics/CinematicController.h"

#include "client/startup/cinematics/CinematicManager.h"
#include "client/startup/cinematics/CinematicTracks.h"
#include "engine/scene/World.h"

namespace WylApp {

REGISTER_CLASS(CinematicController, engine::Component);

using ReactiveViewLayer::Dispatcher;

CinematicTracks* CinematicController::Tracks() const { return Owner().Get<CinematicTracks>(); }

// Leaving a mode ends its cinematic and dispatches CinematicEnded. This class must not announce that end again.
void CinematicController::OnCreate() { Dispatcher::RegisterHandler(this, &CinematicController::OnEnded); }

void CinematicController::OnEnded(const CinematicEnded& action) {
  if (hasNotifiedStart_ && action.cinematicName == sceneName) hasNotifiedEnd_ = true;
}

void CinematicController::OnStart() {
  if (sceneName.empty()) sceneName = CinematicManager::Instance().currentCinematic;
  state_ = DirectorState::PrepareToPlay;
}

void CinematicController::OnUpdate() {
  CinematicTracks* tracks = Tracks();
  if (state_ == DirectorState::PrepareToPlay && IsReady()) {
    state_ = DirectorState::Playing;
    Begin();
    if (tracks) tracks->Play();
    NotifyStarted();
  } else if (state_ == DirectorState::Playing) {
    const bool isSkipped = CinematicStore::ShouldSkip() && CanSkip();
    if (!isSkipped && tracks && tracks->IsPlaying()) return;
    state_ = DirectorState::Idle;
    if (isSkipped) {
      Skip();
    } else {
      Finish();
    }
  }
}

void CinematicController::OnDestroy() {
  Dispatcher::UnregisterHandler(this, &CinematicController::OnEnded);
  if (sceneName.empty()) return;
  NotifyStarted();
  NotifyEnded(sceneName);
}

void CinematicController::NotifyStarted() {
  if (!std::exchange(hasNotifiedStart_, true)) Dispatcher::Dispatch(CinematicStarted{sceneName});
}

void CinematicController::NotifyEnded(const std::string& name) {
  if (!std::exchange(hasNotifiedEnd_, true)) Dispatcher::Dispatch(CinematicEnded{name});
}

void CinematicController::End(const std::string& name) {
  isOver_ = true;
  if (CinematicTracks* tracks = Tracks()) tracks->Stop();
  NotifyEnded(name);
  engine::World& world = engine::World::Instance();
  if (world.IsLoaded(sceneName)) world.UnloadScene(sceneName);
}

void CinematicController::After(float seconds, std::function<void()> step) {
  StartRoutine([this, seconds, step = std::move(step)]() -> engine::Routine {
    co_await engine::Seconds(seconds);
    if (!isOver_) step();
  });
}

}  // namespace WylApp
