#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Vardel::Gorvane {

struct HierarchyPathNode {
  std::string name;
  std::int32_t nameSiblingIndex = 0;  // index among the siblings of the same name

  static void describe(auto& type) { Fields<&HierarchyPathNode::name, &HierarchyPathNode::nameSiblingIndex>(type); }
};

// Path to an object in its scene.
struct HierarchyPath {
  std::string sceneName;
  std::vector<HierarchyPathNode> nodes;  // from the object up to its root

  HierarchyPath() = default;
  explicit HierarchyPath(const engine::SceneObject& object);
  std::size_t Depth() const { return nodes.size(); }
  engine::SceneObject* Find() const;  // null if there is no such object
  bool IsSameTarget(const HierarchyPath* other) const { return other && ToString() == other->ToString(); }
  std::string ToString() const;  // "Canvas:0/Panel:0/Button:1"

  static void describe(auto& type) { Fields<&HierarchyPath::sceneName, &HierarchyPath::nodes>(type); }
};

}  // namespace Vardel::Gorvane
