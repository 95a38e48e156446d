/*
 * Holds the one camera that game modes share and switches its extras as they begin and end: frame
 * statistics, the audio listener and the background picture. OnCreate() fills mainGameCamera, and
 * the static functions find the camera through it, so they take effect from the moment the first
 * instance is created.
 */
#include "client/world/camera/MainGameCamera.h"

#include "client/world/camera/BackgroundManager.h"
#include "client/world/render/PerformanceManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Log.h"
#include "engine/scene/World.h"

REGISTER_CLASS(MainGameCamera, engine::Component);

static engine::Ref<MainGameCamera> mainGameCamera;

static void SetFrameStatisticsEnabled(bool on) {
  if (!mainGameCamera) return;
  engine::SceneObject& object = mainGameCamera->Owner();
  // On and off calls aren't counted: GetOrAdd keeps a single trigger, and one call with false
  // removes it however many modes switched it on.
  if (on) {
    object.GetOrAdd<PerformanceManagerTrigger>();
  } else {
    engine::DestroyNow(object.Get<PerformanceManagerTrigger>());
  }
}

MainGameCamera* MainGameCamera::Instance() { return mainGameCamera.Get(); }

void MainGameCamera::OnCreate() {
  // A later instance leaves before it touches any shared state, so its own camera_ stays empty.
  if (mainGameCamera) {
    engine::log::Info("KingCamera has already been crowned. Destroying this userper.");
    return engine::Destroy(&Owner());
  }
  engine::log::Info("KingCamera has been crowned. Long may he reign.");
  mainGameCamera = this;
  Owner().SetName("KingCamera");
  camera_ = Owner().Get<engine::Camera>();
  Owner().KeepAcrossScenes();
}

void MainGameCamera::InitForRegion() {
  SetFrameStatisticsEnabled(true);
  HideBackground();
}

void MainGameCamera::ExitForRegion() {
  SetFrameStatisticsEnabled(false);
  HideBackground();
}

void MainGameCamera::InitForCombat() { SetFrameStatisticsEnabled(true); }

// Entering combat leaves the background alone; leaving it hides the picture.
void MainGameCamera::ExitForCombat() {
  SetFrameStatisticsEnabled(false);
  HideBackground();
}

void MainGameCamera::ExitForZoo() { SetFrameStatisticsEnabled(false); }

void MainGameCamera::SetAudioListenerEnabled(bool on) {
  auto* listener = mainGameCamera ? mainGameCamera->Owner().Get<engine::AudioListener>() : nullptr;
  if (listener) listener->SetEnabled(on);
}

void MainGameCamera::ShowBackground(HUDVisibilityFlags flag) {
  constexpr float kFadeSeconds = 0.33f;
  BackgroundManager* background = BackgroundManager::Instance();
  if (background && mainGameCamera) background->FadeInBackground(flag, kFadeSeconds, mainGameCamera->Camera());
}

void MainGameCamera::HideBackground() {
  BackgroundManager* background = BackgroundManager::Instance();
  if (background && mainGameCamera) background->HideBackground();
}
