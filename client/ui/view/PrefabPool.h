#pragma once

#include <map>
#include <string>
#include <string_view>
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
  // Clears the reference. Nobody listens to the copy any more, and components that were added to its objects end. False
  // when it is from elsewhere.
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
    int newest = 0;                // the instance of its last component: those with a higher one were added by users
  };

  static void RememberParts(Copy& copy);
  static void GiveBack(const Copy& copy);
  static void EndAdded(const Copy& copy);
  static void SwitchOff(const Copy& copy);

  std::map<std::string, std::vector<Copy>, std::less<>> available_;  // by template; the last one is taken first
  std::vector<Copy> used_;
};

}  // namespace ReactiveViewLayer
