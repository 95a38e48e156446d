#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

namespace WylApp {

// Shows a screen without the window manager, until it is destroyed. Returns null if the template is missing.
engine::SceneObject* ShowOverlay(const engine::SceneObject* prefab);
engine::SceneObject* ShowOverlay(const std::string& name);  // the name of a template in UI/GameplayOverlays

}  // namespace WylApp
