#pragma once

#include "client/ui/hud/HUDFlags.h"
#include "engine/render/Camera.h"

// The camera that draws the base, battles and all else but the map. The first one outlives every scene; scenes may
// bring one to be worked on alone, which then gives way. Game modes call the hooks; without a camera they do nothing.
class MainGameCamera : public engine::Component {
 public:
  static MainGameCamera* Instance();
  engine::Camera* Camera() const { return camera_.Get(); }

  static void InitForRegion();
  static void ExitForRegion();
  static void InitForCombat();
  static void ExitForCombat();
  static void InitForWorld() { SetListening(false); }  // the map is heard from its own camera
  static void ExitForWorld() { SetListening(true); }
  static void InitForAvE() { SetListening(false); }
  static void ExitForAvE() { SetListening(true); }
  static void InitForZoo() {}
  static void ExitForZoo();
  static void InitRendererResolution();  // battles are the dearest to draw

  // The picture behind screens that cover the scene.
  static void ShowBackground(HUDVisibilityFlags flag);
  static void HideBackground();

 protected:
  void OnCreate() override;

 private:
  static void SetListening(bool on);

  engine::Ref<engine::Camera> camera_;
};
