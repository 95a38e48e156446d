#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace WylCommon {

struct GetComponent {
  // The components of type T on the object, then those on its active descendants. T may be an interface.
  template <class T>
  static std::vector<T*> All(const engine::SceneObject& object) {
    std::vector<T*> all, below;
    for (const auto& component : object.Components()) {
      if (T* fits = dynamic_cast<T*>(component.get())) all.push_back(fits);
    }
    for (const auto& child : object.Children()) {
      child->GetAllInChildren(below);
      all.insert(all.end(), below.begin(), below.end());
    }
    return all;
  }
};

}  // namespace WylCommon
