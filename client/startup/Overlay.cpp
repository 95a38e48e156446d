/*
 * Instantiates a template outside the window manager and keeps it across scene changes, so whoever
 * shows it must also destroy it.
 */
#include "client/startup/Overlay.h"

#include "engine/assets/Resources.h"

namespace WylApp {

engine::SceneObject* ShowOverlay(const engine::SceneObject* prefab) {
  if (!prefab) return nullptr;
  engine::SceneObject* object = prefab->Instantiate();
  object->KeepAcrossScenes();
  return object;
}

engine::SceneObject* ShowOverlay(const std::string& name) {
  return ShowOverlay(engine::resources::LoadTemplate("UI/GameplayOverlays/" + name));
}

}  // namespace WylApp
