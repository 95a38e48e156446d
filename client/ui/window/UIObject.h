#pragma once

#include <string>

#include "engine/core/Json.h"
#include "engine/scene/SceneObject.h"

namespace Hux {

// Refers to an object of a screen, or to a component of one, in a way that can be stored: as the object's path below
// another one, and the component's class. { "path": "Frame/Close", "type": "Component", "componentType": "Button" }
class UIObject {
 public:
  enum class Type { SceneObject, Component };

  UIObject() = default;
  explicit UIObject(engine::Object* obj) { AssignUIObject(obj); }
  UIObject(engine::SceneObject* containingObject, const engine::Json& data) { Deserialize(containingObject, data); }

  void AssignUIObject(engine::Object* obj);
  engine::Object* obj() const { return obj_.Get(); }
  Type type() const { return type_; }
  engine::SceneObject* sceneObject() const;  // of a component, the one that carries it
  engine::Component* component() const;      // null when it refers to an object as such

  // "/Frame/Close"; empty for the containing object itself. It is an error when the object lies elsewhere.
  std::string GetRelativePath(engine::SceneObject& containingObject) const;
  engine::Json Serialize(engine::SceneObject& containingObject) const;
  // Each piece of the path may lie any number of levels below the one before. What is not there is null from then on.
  void Deserialize(engine::SceneObject* containingObject, const engine::Json& data);

 private:
  engine::Ref<engine::Object> obj_;
  Type type_ = Type::SceneObject;
};

}  // namespace Hux
