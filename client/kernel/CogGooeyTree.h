#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"

namespace WylApp {

// Places for the components that cogs need: scene objects that outlive every scene, in a tree below "WylAppCogs",
// which the first scene brings. A path such as "Runtime:Managers:WindowManager" names one.
class CogGooeyTree {
 public:
  CogGooeyTree();
  static CogGooeyTree* GetInstance();  // the running client's; null without one

  engine::SceneObject* GetGoeeyGoRoot() const { return goGooeyRoot.Get(); }

  // The object at the path; what is missing of it is made. With a component class, the object gets one unless it has
  // it.
  engine::SceneObject* CreateGooey(std::string_view strObjPath);
  template <class T>
  engine::SceneObject* CreateGooey(std::string_view strObjPath) {
    engine::SceneObject* object = CreateGooey(strObjPath);
    object->GetOrAdd<T>();
    return object;
  }
  engine::SceneObject* CreateGooey(std::string_view strObjPath, std::string_view strScriptName);

  engine::SceneObject* FindGooey(std::string_view strObjPath) const;

  // Destroys the parent of the object that the path names, with all that is below it; that object itself may be
  // called otherwise by now, or be gone. False when a part before the last is missing.
  bool RemoveGooey(std::string_view strObjPath);

 private:
  engine::Ref<engine::SceneObject> goGooeyRoot;
};

}  // namespace WylApp
