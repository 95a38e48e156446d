#pragma once

#include "client/ui/hud/HUDFlags.h"
#include "engine/render/Camera.h"

// The camera that draws the base, battles and everything else except the map. The first instance survives changes of
// scene. Scenes may contain another one, so that they can be tested alone; it is destroyed if there already is a
// camera. Game modes call the static functions, which do nothing without a camera.
class MainGameCamera : public engine::Component {
 public:
  static MainGameCamera* Instance();
  engine::Camera* Camera() const { return camera_.Get(); }

  static void InitForRegion();
  static void ExitForRegion();
  static void InitForCombat();
  static void ExitForCombat();
  static void InitForWorld() { SetAudioListenerEnabled(false); }  // the map's camera has its own audio listener
  static void ExitForWorld() { SetAudioListenerEnabled(true); }
  static void InitForAvE() { SetAudioListenerEnabled(false); }
  static void ExitForAvE() { SetAudioListenerEnabled(true); }
  static void InitForZoo() {}
  static void ExitForZoo();
  static void InitRendererResolution() {}  // does nothing, because battles have the same resolution as other scenes

  // Shows or hides the picture behind screens that cover the scene.
  static void ShowBackground(HUDVisibilityFlags flag);
  static void HideBackground();

 protected:
  void OnCreate() override;

 private:
  static void SetAudioListenerEnabled(bool on);

  engine::Ref<engine::Camera> camera_;
};
