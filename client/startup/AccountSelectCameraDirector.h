#pragma once

#include "engine/scene/SceneObject.h"

namespace WylApp {

// Moves the camera of the scene in which a new player chooses a faction.
class AccountSelectCameraDirector : public engine::Component {
 public:
  void ZoomToCloudTransition();  // zooms in until clouds cover everything

 private:
  engine::Routine Zoom();
  engine::RoutineHandle zoom_;
};

}  // namespace WylApp
