#pragma once

#include <string>

#include "client/ui/hud/HUDFlags.h"
#include "client/ui/widgets/UITextureRef.h"
#include "engine/render/Camera.h"
#include "engine/render/ParticleSystem.h"

struct OnBackgroundSet {};  // dispatched when there is a new picture of the scene

// The background of screens that cover the scene: a blurred picture of the scene, or one that ships with the game. The
// scene's camera is disabled while it is covered. `flag` is one of BlurBackground, StaticBackgroundA and
// StaticBackgroundAvE.
class BackgroundManager : public engine::Component {
 public:
  enum class State { None, LoadingTextureForShow, LoadingTextureForFadeIn };

  static void Initialize();              // loads the manager unless it exists
  static BackgroundManager* Instance();  // null until it is loaded

  engine::Ref<toolkit::TextureWidget> Background;
  engine::Ref<toolkit::Widget> Vignette;
  engine::Ref<engine::ParticleSystem> BackgroundParticles;
  engine::Ref<Hux::UITextureRef> TextureRef;  // loads pictures that ship with the game; is itself invisible
  engine::Color VignetteColor{1};
  // Names of textures
  std::string StaticBackgroundStore, StaticBackgroundAVE_Kovant, StaticBackgroundAVE_TEHLANI;

  void ShowBackground(HUDVisibilityFlags flag, engine::Camera* camera);
  void FadeInBackground(HUDVisibilityFlags flag, float duration, engine::Camera* camera);
  void HideBackground();
  void FadeOutBackground(float duration);
  // Takes a picture of what the camera sees, and dispatches OnBackgroundSet when it is ready. Uses the last picture
  // again if it is less than half a second old, or if the camera is disabled.
  void GetBackgroundCapture(engine::Camera* camera);
  void SetMainCameraVisibility(bool on);  // enables or disables the scene's camera

  static void describe(auto& type) {
    Fields<&BackgroundManager::Background, &BackgroundManager::Vignette, &BackgroundManager::BackgroundParticles,
           &BackgroundManager::TextureRef, &BackgroundManager::VignetteColor, &BackgroundManager::StaticBackgroundStore,
           &BackgroundManager::StaticBackgroundAVE_Kovant, &BackgroundManager::StaticBackgroundAVE_TEHLANI>(type);
  }

 protected:
  void OnCreate() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  bool Prepare(HUDVisibilityFlags flag, engine::Camera* camera, State loadingState);
  std::string StaticBackgroundAvE() const;  // the texture for the player's faction
  void OnCapture(engine::Texture* texture);
  void Cover();
  void FadeToCovered(float duration);
  void StayCovered(float secondsUntilCameraOff);
  engine::Routine DisableSceneCameraAfter(float seconds);
  engine::Routine UncoverAfter(float seconds);
  void StopFades();
  void StopParticles();
  void SetRendering(bool on);
  void Tint(engine::Color color);

  State state = State::None;
  float pendingFadeDuration = 0;
  float captureExpire = 0;  // earliest game time for the next picture
  engine::Held<engine::Texture> prevCapture;
};
