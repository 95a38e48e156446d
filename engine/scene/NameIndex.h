#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>

namespace engine {

class SceneObject;

// Finds objects by name, quickly even among many. Objects with the same name are linked in the order in which they were
// named.
class NameIndex {
 public:
  void Add(SceneObject& object);
  void Remove(SceneObject& object);  // call it before the name changes
  SceneObject* First(std::string_view name) const;
  static SceneObject* Next(const SceneObject& object);

 private:
  struct Named {
    SceneObject* first = nullptr;
    SceneObject* last = nullptr;
  };
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };
  std::unordered_map<std::string, Named, Hash, std::equal_to<>> names_;
};

}  // namespace engine
