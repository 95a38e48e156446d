#pragma once

#include "engine/render/Camera.h"

// On the main camera: in battles, unless the device's profile wants the best shadows, what stands on the layer
// "Environment" is drawn into a texture by the camera below this one, and only while the view moves. The main camera
// begins each frame with that picture. What it draws itself then throws its shadows onto level ground.
class UseRenderTextureAsBackground : public engine::Component {
 public:
  // The texture as it is to be: made, or made as large as wanted. False when it cannot be shown.
  bool Initilize(engine::Held<engine::RenderTexture>& _BackgroundSource);

 protected:
  void OnEnable() override;
  void OnLateUpdate() override;
  void OnPreRender() override;
  void OnPostRender() override;
  void OnDisable() override { DrawAll(); }

 private:
  void DrawAll();
  bool UsePicture();
  void FollowView();

  engine::Ref<engine::Camera> _cam, _bkgCam;
  engine::Held<engine::RenderTexture> _BackgroundSource;
  engine::Matrix _PrevLocalToWorld{1};
  float prevFOV = 0;
  bool _LastEnabledState = false;     // the picture is in use
  bool _shouldDisableCamera = false;  // after this frame
};
