#pragma once

#include <functional>
#include <map>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace ReactiveViewLayer {

// Keeps copies of templates for reuse by views that come and go often. Unused copies are children of this object: they
// are invisible and can't be touched, but stay active.
class PrefabPool : public engine::Component {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  // Returns a copy in the original state of its template, below `parent`, or below the pool if `parent` is null. Only
  // the rotation and scale of a reused copy are not reset. `isUI` means that the template consists of widgets; it must
  // be the same for all copies of a template. Logs an error and returns null if there is no such template.
  engine::SceneObject* Acquire(const std::string& prefabPath, const engine::Vector3& position, const Object& parent,
                               bool isUI);
  // Takes a copy back and clears the reference. Removes its listeners, ends touches on it, and destroys what was added
  // to it. Returns false if the object is not from this pool.
  bool TryToRelease(Object& go);
  void Release(Object& go);  // does the same, but logs an error if the object is not from this pool

 private:
  struct Part {
    engine::Ref<engine::Object> object;  // a scene object or a component
    engine::InitialState initialState;
    const char* kind = nullptr;  // name for the warning if the part was destroyed; null: no warning
  };
  struct Copy {
    Object object;
    std::string prefabPath;
    bool isUI;
    std::vector<Part> parts = {};  // objects and components of the template, children first
    // Highest instance id in `parts`; `object` has the lowest. Anything outside this range was added by users.
    int highestId = 0;
    bool isReusable = true;  // false: created below an inactive object, so its initial state is unknown
  };

  static void RememberParts(Copy& copy);
  static void Restore(const Copy& copy);
  static void DestroyAddedParts(const Copy& copy);
  static void DisableParts(const Copy& copy);

  std::map<std::string, std::vector<Copy>, std::less<>> available_;  // by template; the last one is taken first
  std::unordered_map<int, Copy> used_;                               // by the instance id of their object
};

}  // namespace ReactiveViewLayer
