#pragma once

#include <string>

#include "engine/core/Json.h"
#include "engine/scene/SceneObject.h"

namespace Hux {

// Refers to an object of a screen, or to one of its components. Can be stored as the object's path below another
// object, and the component's class: { "path": "Frame/Close", "type": "Component", "componentType": "Button" }
class UIObject {
 public:
  enum class Type { SceneObject, Component };

  UIObject() = default;
  explicit UIObject(engine::Object* obj) { AssignUIObject(obj); }
  UIObject(engine::SceneObject* containingObject, const engine::Json& data) { Deserialize(containingObject, data); }

  void AssignUIObject(engine::Object* obj);
  engine::Object* obj() const { return obj_.Get(); }
  Type type() const { return type_; }
  engine::SceneObject* sceneObject() const;  // for a component, the object that it is on
  engine::Component* component() const;      // null if this refers to a scene object

  // Returns a path such as "/Frame/Close"; empty for the containing object itself. Logs an error if the object is not
  // below `containingObject`.
  std::string GetRelativePath(engine::SceneObject& containingObject) const;
  engine::Json Serialize(engine::SceneObject& containingObject) const;
  // Finds the object by its path, which may leave out any number of levels. If there is none, the reference becomes
  // null.
  void Deserialize(engine::SceneObject* containingObject, const engine::Json& data);

 private:
  engine::Ref<engine::Object> obj_;
  Type type_ = Type::SceneObject;
};

}  // namespace Hux
