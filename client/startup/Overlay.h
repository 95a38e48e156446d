#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

namespace WylApp {

// Shows a screen that needs no window manager, until somebody destroys it. Null without its template.
engine::SceneObject* ShowOverlay(const engine::SceneObject* prefab);
engine::SceneObject* ShowOverlay(const std::string& name);  // of those in UI/GameplayOverlays

}  // namespace WylApp
