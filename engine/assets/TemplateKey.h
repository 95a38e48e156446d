#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

namespace engine {

class SceneObject;

// A key that nodes of templates may have beside the engine's own. Make a static one for each:
//
//   const TemplateKey size("size", 10, [](SceneObject& object, const Json& value) { return SetSize(object, value); });
//
// Keys are applied once the whole tree stands and its components have their fields: by `order`, and those of one order
// from the children up to the root.
struct TemplateKey {
  // False when the value does not fit; what it throws is reported with the place.
  using Apply = std::function<bool(SceneObject& object, const Json& value)>;
  // Gives an object the components that the key stands for, while the tree is built.
  using Prepare = void (*)(SceneObject& object);
  enum class Of { NodesThatHaveIt, AllNodes };  // the value is null where a node lacks it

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
