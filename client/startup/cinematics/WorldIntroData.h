#pragma once

#include "engine/scene/SceneObject.h"

namespace WylApp {

// What a film over the map needs to know.
struct WorldIntroData {
  engine::Ref<engine::SceneObject> homebaseTransform;     // around which it plays
  engine::Ref<engine::SceneObject> originalCameraParent;  // below which the camera hung before
};

}  // namespace WylApp
