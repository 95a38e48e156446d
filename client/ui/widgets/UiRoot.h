#pragma once

#include <vector>

#include "client/core/runtime/Action.h"
#include "engine/scene/World.h"

// Where the windows hang.
namespace Hux::UiRoot {

// The window manager sets it. Without one there is no root.
inline Function<engine::SceneObject*> find;
inline engine::SceneObject* Get() { return find ? find() : nullptr; }

// All on and below the root, on inactive objects too. Without a root, all active ones that there are.
template <class T>
std::vector<T*> Components() {
  const engine::SceneObject* root = Get();
  if (!root) return engine::World::Instance().FindComponents<T>();
  std::vector<T*> found;
  root->GetAllInChildren(found, true);
  return found;
}

}  // namespace Hux::UiRoot
