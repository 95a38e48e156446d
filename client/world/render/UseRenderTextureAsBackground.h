#pragma once

#include <memory>
#include <optional>

#include "client/ui/view/ViewState.h"
#include "engine/render/Camera.h"

// Belongs on the main camera. In battles, unless the device's profile asks for the best shadows, a child camera renders
// the layer "Environment" into a texture, and only while the view moves or when a battle begins. The main camera starts
// each frame with that image. Objects on other layers then cast their shadows onto flat ground.
class UseRenderTextureAsBackground : public engine::Component {
 public:
  // Creates the texture, or adapts its size. Returns false if it can't be displayed.
  bool Initilize(engine::Held<engine::RenderTexture>& _BackgroundSource);

 protected:
  void OnEnable() override;
  void OnLateUpdate() override;
  void OnPreRender() override;
  void OnPostRender() override;
  void OnDisable() override { DrawAll(); }

 private:
  void DrawAll();
  bool UseBackgroundTexture();
  void FollowView();

  engine::Ref<engine::Camera> _cam, _bkgCam;
  engine::Held<engine::RenderTexture> _BackgroundSource;
  std::shared_ptr<const ReactiveViewLayer::ViewState> _battle;  // the battle whose ground the texture shows
  engine::Matrix _PrevLocalToWorld{1};
  float prevFOV = 0;
  std::optional<ReactiveViewLayer::ViewState::GameMode> _LastGameMode;  // in the last frame; null: just enabled
  bool _LastEnabledState = false;                                       // whether the background texture is in use
  bool _shouldDisableCamera = false;                                    // stops the background camera after this frame
};
