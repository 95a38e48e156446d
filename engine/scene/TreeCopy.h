#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {

// Copies a tree of objects with their components and described fields. The copy is not in any scene yet, so its
// components have not been notified of anything.
class TreeCopy {
 public:
  static std::unique_ptr<SceneObject> Create(const SceneObject& tree);

 private:
  std::unique_ptr<SceneObject> CopyObject(const SceneObject& source);
  void CopyComponent(const Component& source, SceneObject& owner);
  void CopyFields();

  struct Pair {
    const Class* type;
    const Component* source;
    Component* copy;
  };
  std::vector<Pair> components_;
  std::vector<std::pair<const Object*, Object*>> copies_;  // each source with its copy
};

}  // namespace engine
