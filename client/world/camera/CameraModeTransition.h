#pragma once

#include <optional>

#include "client/modes/TransitionType.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/camera/WorldCameraActions.h"

// Changes the mode of the map's camera. Clouds cover changes to and from the overview.
class CameraModeTransition : public engine::Component {
 public:
  static void Transition(GroundCameraDirector& director, WorldCameraMode source, WorldCameraMode destination,
                         std::optional<engine::Vector3> lookAt = {});

 private:
  engine::Routine Run();

  engine::Ref<GroundCameraDirector> director_;
  WorldCameraMode destination = WorldCameraMode::Local;
  std::optional<engine::Vector3> worldPos;
  WylGameplay::TransitionType transitionType = WylGameplay::TransitionType::None;
};
