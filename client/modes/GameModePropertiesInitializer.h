#pragma once

#include "client/modes/GameModePropertiesConfig.h"
#include "engine/render/Camera.h"

// Sets up camera and scene for the mode that begins.
class GameModePropertiesInitializer : public engine::Component {
 public:
  static GameModePropertiesInitializer* Instance();  // null before the first scene

  engine::Ref<engine::Camera> GameCamera;  // the camera set up last; initially the main one

  // Sets up `camera`, by default the main camera, and the scene. Without `skybox`, removes the current skybox.
  void Initialize(const GameModePropertiesConfig& config, const engine::Held<engine::Material>& skybox = {},
                  engine::Camera* camera = nullptr);

 protected:
  void OnCreate() override;
};
