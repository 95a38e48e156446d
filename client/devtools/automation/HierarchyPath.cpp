/*
 * Describes a scene object by the names on the way to its root, so that it can be found again
 * later. The constructor climbs from the object to the root, so nodes starts with the object and
 * ends with the root. Find and ToString therefore go through nodes backwards. Indexes count only
 * siblings of the same name, so adding others does not change a path.
 */
#include "client/devtools/automation/HierarchyPath.h"

#include <fmt/format.h>

#include <ranges>

#include "engine/core/Log.h"
#include "engine/scene/World.h"

using engine::SceneObject;

namespace Vardel::Gorvane {
namespace {

constexpr const char* kPersistentSceneName = "DontDestroyOnLoad";  // scene name for objects that survive scene changes

std::string SceneNameOf(const SceneObject& root) {
  const engine::Scene* scene = root.GetScene();
  return !scene || scene->Name().empty() ? kPersistentSceneName : scene->Name();
}

// Finds a child by its name and its index among the siblings of that name.
SceneObject* ChildOf(const SceneObject& parent, const HierarchyPathNode& node) {
  std::int32_t before = 0;
  for (const auto& child : parent.Children()) {
    // The counter rises only when the name matches. Among children A, B, A, the node A with index
    // 1 is the third child.
    if (child->Name() == node.name && before++ == node.nameSiblingIndex) return child.get();
  }
  return nullptr;
}

}  // namespace

HierarchyPath::HierarchyPath(const SceneObject& object) {
  for (const SceneObject* at = &object; at; at = at->Parent()) {
    std::int32_t before = 0;
    if (const SceneObject* parent = at->Parent()) {
      for (const auto& sibling : parent->Children()) {
        if (sibling.get() == at) break;
        before += sibling->Name() == at->Name();
      }
    } else {
      // A root keeps index 0, which Find does not use: it takes the first root with this name and
      // scene.
      sceneName = SceneNameOf(*at);
    }
    nodes.push_back({at->Name(), before});
  }
}

SceneObject* HierarchyPath::Find() const {
  if (nodes.empty()) return nullptr;
  const engine::World& world = engine::World::Instance();
  // The persistent name stands for objects without a named scene, so there is no scene whose
  // loading could be checked.
  if (sceneName != kPersistentSceneName && !world.IsLoaded(sceneName)) {
    engine::log::Info("GORVANE: Sought object requires scene [{}] that isn't loaded", sceneName);
    return nullptr;
  }
  SceneObject* found = nullptr;
  for (SceneObject* object : world.AllObjects(engine::Inactive::Included)) {
    if (object->Parent() || object->Name() != nodes.back().name || SceneNameOf(*object) != sceneName) continue;
    found = object;
    break;
  }
  // For nodes Label, Button, Window, the search starts at Window, then looks for Button in it and
  // Label in that. A missing child ends it with null.
  for (std::size_t i = nodes.size() - 1; found && i > 0; --i) found = ChildOf(*found, nodes[i - 1]);
  return found;
}

std::string HierarchyPath::ToString() const {
  std::string text;
  for (const HierarchyPathNode& node : std::views::reverse(nodes)) {
    text += fmt::format("{}{}:{}", text.empty() ? "" : "/", node.name, node.nameSiblingIndex);
  }
  return text;
}

}  // namespace Vardel::Gorvane
