#pragma once

#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace ReactiveViewLayer {

// Keeps copies of templates for reuse, for views that come and go often. Those that nobody uses hang below this object:
// they draw nothing and feel no touch, but stay active.
class PrefabPool : public engine::Component {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  // A copy below `parent`, or below this object without one, that looks and behaves as its template says. Only the rotation
  // and scale of a used one are as they were. `isUI` tells whether it is made of widgets; it is the same for all copies of
  // a template. Null, and a log line, when there is no such template.
  engine::SceneObject* Acquire(const std::string& prefabPath, const engine::Vector3& position, const Object& parent,
                               bool isUI);
  // Clears the reference. Nobody listens to the copy or touches it any more, and what was added to it ends. False when it
  // is from elsewhere.
  bool TryToRelease(Object& go);
  void Release(Object& go);  // the same; that is then an error

 private:
  struct Part {
    engine::Ref<engine::Object> object;  // or a component
    engine::MadeState made;
  };
  struct Copy {
    Object object;
    std::string prefabPath;
    bool isUI;
    std::vector<Part> parts = {};  // that the template made; what lies below others comes first
    int newest = 0;                // its last instance; its object is the first. Users added all others
    bool isReusable = true;        // else it was made where nothing is active, and nobody knows how it begins
  };

  static void RememberParts(Copy& copy);
  static void GiveBack(const Copy& copy);
  static void EndAdded(const Copy& copy);
  static void SwitchOff(const Copy& copy);

  std::map<std::string, std::vector<Copy>, std::less<>> available_;  // by template; the last one is taken first
  std::unordered_map<int, Copy> used_;                               // by the instance of their object
};

}  // namespace ReactiveViewLayer
