#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace toolkit {
class Widget;
}
namespace engine {
class Collider;
class Renderer;
}  // namespace engine

namespace ReactiveViewLayer {

// Keeps copies of templates for reuse, for views that come and go often. Those that nobody uses hang below this object:
// they draw nothing and feel no touch, but stay active.
class PrefabPool : public engine::Component {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  // A copy below `parent`, or below this object without one, that looks and behaves as its template says; of a used one,
  // sizes and places are as they were. `isUI` tells whether it is made of widgets; it is the same for all copies of a
  // template. Null, and a log line, when there is no such template.
  engine::SceneObject* Acquire(const std::string& prefabPath, const engine::Vector3& position, const Object& parent,
                               bool isUI);
  // Clears the reference, and nobody listens to the copy any more. False when it is from elsewhere.
  bool TryToRelease(Object& go);
  void Release(Object& go);  // the same; that is then an error

 private:
  // A part of a copy that is off while nobody uses it, and whether the template has it on.
  template <class T>
  struct Part {
    engine::Ref<T> part;
    bool wasOn;
  };
  using Changes = std::vector<std::function<void()>>;
  struct Copy {
    Object object;
    std::string prefabPath;
    // Each gives back to one part what users may have changed of it: who listens, and what it shows.
    Changes listeners = {}, looks = {};
    std::vector<Part<toolkit::Widget>> widgets = {};
    std::vector<Part<engine::Renderer>> renderers = {};
    std::vector<Part<engine::Collider>> colliders = {};
  };

  static Copy Make(const std::string& prefabPath, engine::SceneObject* object, bool isUI);
  static void Remember(Copy& copy);
  static void Switch(const Copy& copy, bool on);

  std::map<std::string, std::vector<Copy>, std::less<>> available_;  // by template; the last one is taken first
  std::vector<Copy> used_;
};

}  // namespace ReactiveViewLayer
