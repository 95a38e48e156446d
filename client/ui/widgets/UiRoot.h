#pragma once

#include <vector>

#include "client/core/runtime/Action.h"
#include "engine/scene/World.h"

// The object that holds all windows.
namespace Hux::UiRoot {

// Set by the window manager. Until then, there is no root.
inline Function<engine::SceneObject*> find;
inline engine::SceneObject* Get() { return find ? find() : nullptr; }

// Returns all components on and below the root, including those on inactive objects. Without a root, returns all active
// components in the world.
template <class T>
std::vector<T*> Components() {
  const engine::SceneObject* root = Get();
  if (!root) return engine::World::Instance().FindComponents<T>();
  std::vector<T*> found;
  root->GetAllInChildren(found, engine::Inactive::Included);
  return found;
}

}  // namespace Hux::UiRoot
