#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"

namespace WylApp {

// Scene objects for the components that cogs need. They are kept across scenes, in a tree below "WylAppCogs", which is
// part of the first scene. Paths look like "Runtime:Managers:WindowManager".
class CogGooeyTree {
 public:
  CogGooeyTree();
  static CogGooeyTree* GetInstance();  // null if no client is running

  engine::SceneObject* GetGoeeyGoRoot() const { return goGooeyRoot.Get(); }

  // Returns the object at the path, and creates missing parts of the path. With a component class, also adds the
  // component if the object does not have it.
  engine::SceneObject* CreateGooey(std::string_view strObjPath) { return CreateGooeyTyped(strObjPath, nullptr); }
  template <class T>
  engine::SceneObject* CreateGooey(std::string_view strObjPath) {
    engine::SceneObject* object = CreateGooey(strObjPath);
    object->GetOrAdd<T>();
    return object;
  }
  engine::SceneObject* CreateGooey(std::string_view strObjPath, std::string_view strScriptName);
  engine::SceneObject* CreateGooeyTyped(std::string_view strObjPath, const engine::Class* type);  // null: no component

  engine::SceneObject* FindGooey(std::string_view strObjPath) const;

  // Destroys the parent of the object at the path, with everything below it. The object itself may already be renamed
  // or gone. Returns false if the parent is missing or is the root.
  bool RemoveGooey(std::string_view strObjPath);

 private:
  engine::Ref<engine::SceneObject> goGooeyRoot;
};

}  // namespace WylApp
