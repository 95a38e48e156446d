#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace WylCommon {

struct GetComponent {
  // Returns the components of type T on the object, then those on its active descendants. T may be an interface.
  template <class T>
  static std::vector<T*> All(const engine::SceneObject& object) {
    std::vector<T*> all, below;
    object.AppendAll(all);
    for (const auto& child : object.Children()) {
      child->GetAllInChildren(below);
      all.insert(all.end(), below.begin(), below.end());
    }
    return all;
  }
};

}  // namespace WylCommon
