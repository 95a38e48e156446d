#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Operation.h"
#include "engine/scene/SceneObject.h"

// What ships with the game, by address: a path below content/ without the ending, "/" between folders, letter case
// ignored. Each load of one address gives the same object. What is absent or broken gives null and one log line that
// names the file and the place; callers carry on without it.
namespace engine::resources {

Asset* LoadAsset(std::string_view address, const std::type_info& type);

template <class T>
T* Load(std::string_view address) {
  return dynamic_cast<T*>(LoadAsset(address, typeid(T)));
}

// A template: an object tree outside every scene, never drawn or told anything. Changes to it persist for later copies.
SceneObject* LoadTemplate(std::string_view address);

}  // namespace engine::resources
