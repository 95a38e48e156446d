#pragma once

#include "engine/scene/SceneObject.h"

namespace WylApp {

// Data for a cinematic on the map.
struct WorldIntroData {
  engine::Ref<engine::SceneObject> homebaseTransform;     // the cinematic plays around it
  engine::Ref<engine::SceneObject> originalCameraParent;  // the camera's parent before the cinematic
};

}  // namespace WylApp
