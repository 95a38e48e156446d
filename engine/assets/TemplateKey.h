#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

namespace engine {

class SceneObject;

// A key that nodes of templates may have in addition to the engine's own. Define a static one for each:
//
//   const TemplateKey size("size", 10, [](SceneObject& object, const Json& value) { return SetSize(object, value); });
//
// Keys are applied once the whole tree is built and the fields of its components are set: by `order`, and within one
// order from the children up to the root.
struct TemplateKey {
  // Returns false if the value is invalid. Exceptions are reported with the path of the node.
  using Apply = std::function<bool(SceneObject& object, const Json& value)>;
  // Adds the components that the key implies, while the tree is being built.
  using Prepare = void (*)(SceneObject& object);
  enum class Of { NodesThatHaveIt, AllNodes };  // AllNodes: also applied to nodes without the key, with null

  TemplateKey(std::string name, int order, Apply apply, Prepare prepare = nullptr, Of nodes = Of::NodesThatHaveIt);
  ~TemplateKey();
  TemplateKey(const TemplateKey&) = delete;
  TemplateKey& operator=(const TemplateKey&) = delete;

  static const TemplateKey* Find(std::string_view name);
  static const std::vector<const TemplateKey*>& OfAllNodes();

  const std::string name;
  const int order;
  const Apply apply;
  const Prepare prepare;
};

}  // namespace engine
