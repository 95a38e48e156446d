#pragma once

#include "client/modes/GameModePropertiesConfig.h"
#include "engine/render/Camera.h"

// Sets up camera and scene for the mode that begins.
class GameModePropertiesInitializer : public engine::Component {
 public:
  static GameModePropertiesInitializer* Instance();  // null before the first scene

  engine::Ref<engine::Camera> GameCamera;  // the one that was set up last, at first the main one

  // Without a camera the main one is meant; without a skybox there is none from then on.
  void Initialize(const GameModePropertiesConfig& config, const engine::Held<engine::Material>& skybox = {},
                  engine::Camera* camera = nullptr);

 protected:
  void OnCreate() override;
};
