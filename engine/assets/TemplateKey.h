#pragma once

#include <functional>
#include <string>

#include "engine/core/Json.h"

namespace engine {

class SceneObject;

// A key that nodes of templates may have beside the engine's own. Make a static one for each:
//
//   const TemplateKey size("size", 10, [](SceneObject& object, const Json& value) { return SetSize(object, value); });
//
// Keys are applied once the whole tree stands and its components have their fields: one key after another by `order`,
// and one key from the children up to the root.
struct TemplateKey {
  // False when the value does not fit; what it throws is reported with the place.
  using Apply = std::function<bool(SceneObject& object, const Json& value)>;

  TemplateKey(std::string name, int order, Apply apply);
  ~TemplateKey();
  TemplateKey(const TemplateKey&) = delete;
  TemplateKey& operator=(const TemplateKey&) = delete;

  static const TemplateKey* Find(std::string_view name);

  const std::string name;
  const int order;
  const Apply apply;
};

}  // namespace engine
