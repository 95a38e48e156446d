/*
 * Covers the scene with a picture and uncovers it again, at once or with a fade. A blurred picture
 * counts as ready immediately and is filled in by OnCapture, while a shipped texture is awaited in
 * OnUpdate, with `state` remembering how to show it. Once covered, a delayed routine disables the
 * scene's camera. Showing and hiding both begin with StopFades, because a timer or tween left from
 * the previous request would work against the new one.
 */
#include "client/world/camera/BackgroundManager.h"

#include "client/assets/Assets.h"
#include "client/kernel/WylLogger.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/camera/CameraCapture.h"
#include "client/world/camera/CameraManager.h"
#include "client/world/camera/MainGameCamera.h"
#include "client/world/camera/WorldCameraStore.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(BackgroundManager, engine::Component);

using engine::Color;
using toolkit::AlphaTween;
using toolkit::ColorTween;

static engine::Ref<BackgroundManager> backgroundManager;
static const Color kDefaultVignetteColor{0, 0, 0, 1};

BackgroundManager* BackgroundManager::Instance() { return backgroundManager.Get(); }

void BackgroundManager::Initialize() {
  if (backgroundManager) return;
  Hux::Assets::LoadAsync<engine::SceneObject>("UI/Backgrounds/BackgroundManager", [](engine::SceneObject* prefab) {
    engine::SceneObject* parent = engine::World::Instance().Find("HuxUI_Root/CameraBG");
    // Checked again because two calls can both pass the first check while the prefab is still
    // loading; the later one must not create a second manager.
    if (prefab && parent && !backgroundManager) prefab->Instantiate(parent);
  });
}

void BackgroundManager::OnCreate() { backgroundManager = this; }
// The event is static and outlives this object, so a capture that finishes later must not call it.
void BackgroundManager::OnDestroy() { CameraCapture::OnCapture -= {this, &BackgroundManager::OnCapture}; }

static void SetBackgroundCamera(bool on) {
  if (CameraManager* cameras = CameraManager::Instance()) cameras->SetActive("CameraBG", on);
}

// ---- Showing and hiding

void BackgroundManager::ShowBackground(HUDVisibilityFlags flag, engine::Camera* camera) {
  StopFades();
  SetBackgroundCamera(true);
  // False means there is nothing to show yet; for a texture that is loading, OnUpdate calls Cover
  // later.
  if (Prepare(flag, camera, State::LoadingTextureForShow)) Cover();
}

void BackgroundManager::FadeInBackground(HUDVisibilityFlags flag, float duration, engine::Camera* camera) {
  StopFades();
  pendingFadeDuration = duration;
  SetBackgroundCamera(true);
  if (Prepare(flag, camera, State::LoadingTextureForFadeIn)) FadeToCovered(duration);
}

void BackgroundManager::HideBackground() {
  StopFades();
  // Makes OnUpdate ignore a texture that is still loading, which would otherwise cover the scene
  // after the screen has closed.
  state = State::None;
  Background->SetAlpha(0);
  Vignette->SetColor(kDefaultVignetteColor);
  SetRendering(false);
  StopParticles();
  SetBackgroundCamera(false);
  SetMainCameraVisibility(true);
}

void BackgroundManager::FadeOutBackground(float duration) {
  StopFades();
  state = State::None;
  // Enabled before the fade starts, so that the scene is there to be seen through the fading
  // picture.
  SetMainCameraVisibility(true);
  StopParticles();
  AlphaTween::Begin(Background->Owner(), duration, 0);
  ColorTween::Begin(Vignette->Owner(), duration, kDefaultVignetteColor);
  if (IsActiveAndEnabled()) StartRoutine(UncoverAfter(duration));
}

void BackgroundManager::SetMainCameraVisibility(bool on) {
  engine::Camera* world = WorldCameraStore::Instance().Camera();
  const MainGameCamera* main = MainGameCamera::Instance();
  // The world camera takes precedence over the main one. If neither exists, this is null and
  // nothing changes.
  engine::Camera* camera = world || !main ? world : main->Camera();
  if (!camera) return;
  engine::log::Warning("SET {} CAMERA ENABLED: {}", world ? "WORLD" : "MAIN", on ? "True" : "False");
  camera->SetEnabled(on);
}

// ---- The picture

// Takes or loads the picture for `flag`. Returns whether it can be shown now; false while it is loading, or if there is
// none.
bool BackgroundManager::Prepare(HUDVisibilityFlags flag, engine::Camera* camera, State loadingState) {
  state = State::None;
  if (flag == HUDVisibilityFlags::BlurBackground) {
    // The capture may arrive after this returns, or be skipped in favour of the last picture. The
    // caller covers the scene either way, and OnCapture swaps the new picture in.
    GetBackgroundCapture(camera);
    Tint({0.5f, 0.5f, 0.5f, 1});
    return true;
  }
  std::string path;
  if (flag == HUDVisibilityFlags::StaticBackgroundA) path = StaticBackgroundStore;
  if (flag == HUDVisibilityFlags::StaticBackgroundAvE) path = StaticBackgroundAvE();
  // Other flags and factionless players end here with state None, so OnUpdate has nothing to wait
  // for.
  if (path.empty()) return false;
  TextureRef->SetBaseTexturePath(path);
  Tint({1, 1, 1, 1});
  state = loadingState;
  return false;
}

std::string BackgroundManager::StaticBackgroundAvE() const {
  if (LocalPlayerUtils::IsFactionless()) {
    engine::log::Error("Invalid Faction");
    return {};
  }
  return BySide(StaticBackgroundAVE_TEHLANI, StaticBackgroundAVE_Kovant);
}

void BackgroundManager::OnUpdate() {
  if (state == State::None || !TextureRef->textureLoaded()) return;
  Background->SetMainTexture(TextureRef->MainTexture());
  // The state is reset as it is read, so a loaded texture is shown once and not again on each
  // update.
  if (std::exchange(state, State::None) == State::LoadingTextureForShow) {
    Cover();
  } else {
    FadeToCovered(pendingFadeDuration);
  }
}

void BackgroundManager::GetBackgroundCapture(engine::Camera* camera) {
  constexpr float kMinSecondsBetweenCaptures = 0.5f;
  if (!camera) return;
  const float now = engine::time::Game();
  const bool isCaptureRecent = now < captureExpire;
  // A capture at game time 10 sets captureExpire to 10.5. A call at 10.3 reuses the picture; one
  // at 10.6 takes a new one, unless the camera is disabled.
  if (prevCapture && (isCaptureRecent || !camera->IsActiveAndEnabled())) return Background->SetMainTexture(prevCapture);
  // Reached when a capture was requested just now but has not delivered its first picture;
  // OnCapture will set it.
  if (isCaptureRecent) return;
  captureExpire = now + kMinSecondsBetweenCaptures;
  const engine::Action<engine::Texture*> onCapture{this, &BackgroundManager::OnCapture};
  // Removed before it is added, so that a second request during a pending one doesn't subscribe
  // twice.
  CameraCapture::OnCapture -= onCapture;
  CameraCapture::OnCapture += onCapture;
  CameraCapture::Capture(camera);
}

void BackgroundManager::OnCapture(engine::Texture* texture) {
  CameraCapture::OnCapture -= {this, &BackgroundManager::OnCapture};
  const engine::Held<engine::Texture> oldCapture = std::exchange(prevCapture, texture);
  // The widget gets the new texture before the old one is destroyed, so it is never left with a
  // destroyed one. The manager owns the last capture and has to destroy it when replacing it.
  Background->SetMainTexture(texture);
  engine::Destroy(oldCapture);
  ReactiveViewLayer::Dispatcher::Dispatch(OnBackgroundSet());
}

// ---- Covering the scene

void BackgroundManager::Cover() {
  constexpr float kSecondsUntilCameraOff = 0.5f;
  Background->SetAlpha(1);
  Vignette->SetColor(VignetteColor);
  StayCovered(kSecondsUntilCameraOff);
}

void BackgroundManager::FadeToCovered(float duration) {
  AlphaTween::Begin(Background->Owner(), duration, 1);
  ColorTween::Begin(Vignette->Owner(), duration, VignetteColor);
  StayCovered(duration);
}

void BackgroundManager::StayCovered(float secondsUntilCameraOff) {
  SetRendering(true);
  if (BackgroundParticles) BackgroundParticles->Play();
  // The delay keeps the scene rendering behind a picture that is still fading in, or until a
  // capture has had time to arrive.
  StartRoutine(DisableSceneCameraAfter(secondsUntilCameraOff));
}

engine::Routine BackgroundManager::DisableSceneCameraAfter(float seconds) {
  co_await engine::Seconds(seconds);
  SetMainCameraVisibility(false);
}

engine::Routine BackgroundManager::UncoverAfter(float seconds) {
  co_await engine::Seconds(seconds);
  SetRendering(false);
  SetBackgroundCamera(false);
}

void BackgroundManager::StopFades() {
  // Cancels a pending DisableSceneCameraAfter too. If it ran after hiding, the scene's camera
  // would go off with no background in front.
  StopAllRoutines();
  if (auto* fade = Background->Owner().Get<AlphaTween>()) fade->SetEnabled(false);
  if (auto* fade = Vignette->Owner().Get<ColorTween>()) fade->SetEnabled(false);
}

void BackgroundManager::StopParticles() {
  if (!BackgroundParticles) return;
  std::vector<engine::ParticleSystem*> systems;
  BackgroundParticles->Owner().GetAllInChildren(systems, engine::Inactive::Included);
  for (engine::ParticleSystem* system : systems) {
    system->Stop();
    system->Clear();
  }
}

void BackgroundManager::SetRendering(bool on) {
  Background->SetRendering(on);
  Vignette->SetRendering(on);
}

void BackgroundManager::Tint(Color color) {
  // Keeps the current alpha, so a new tint doesn't disturb a fade: {1, 1, 1, 1} at alpha 0.3
  // becomes {1, 1, 1, 0.3}.
  color.a = Background->Alpha();
  Background->SetColor(color);
}
