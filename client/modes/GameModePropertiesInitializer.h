#pragma once

#include "client/modes/GameModePropertiesConfig.h"
#include "engine/render/Camera.h"

// Sets up camera and scene for the mode that begins.
class GameModePropertiesInitializer : public engine::Component {
 public:
  static GameModePropertiesInitializer* Instance();  // null before the first scene

  engine::Ref<engine::Camera> GameCamera;  // the camera set up last; initially the main one

  // Without `camera` it sets up the main one. Without `skybox` it removes the current one.
  void Initialize(const GameModePropertiesConfig& config, const engine::Held<engine::Material>& skybox = {},
                  engine::Camera* camera = nullptr);

 protected:
  void OnCreate() override;
};
