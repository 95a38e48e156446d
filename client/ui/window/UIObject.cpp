#include "client/ui/window/UIObject.h"

#include "client/core/runtime/Util.h"
#include "client/ui/widgets/UIUtils.h"
#include "engine/core/Enum.h"

namespace Hux {

using engine::Class;
using engine::Component;
using engine::SceneObject;

// Finds a component by the name of its class or of a base class, ignoring namespaces.
static Component* FindComponent(const SceneObject& object, std::string_view typeName) {
  typeName.remove_prefix(typeName.rfind('.') + 1);
  for (const auto& component : object.Components()) {
    for (const Class* type = Class::Of(*component); type; type = type->Base()) {
      if (type->ShortName() == typeName) return component.get();
    }
  }
  return nullptr;
}

void UIObject::AssignUIObject(engine::Object* obj) {
  obj_ = obj;
  if (obj) type_ = component() ? Type::Component : Type::SceneObject;
}

SceneObject* UIObject::sceneObject() const {
  const Component* ownComponent = component();
  return ownComponent ? &ownComponent->Owner() : dynamic_cast<SceneObject*>(obj_.Get());
}

Component* UIObject::component() const { return dynamic_cast<Component*>(obj_.Get()); }

std::string UIObject::GetRelativePath(SceneObject& containingObject) const {
  SceneObject* object = sceneObject();
  if (!object) return {};
  const std::string ownerPath = UIUtils::GetFullName(&containingObject);
  const std::string path = UIUtils::GetFullName(object);
  if (object->IsBelow(containingObject)) return path.substr(ownerPath.size());
  engine::log::Error("UI Object Path did not start with the owner path!\nownerPath:{}\ntrackedObjPath:{}\n", ownerPath,
                     path);
  return {};
}

engine::Json UIObject::Serialize(SceneObject& containingObject) const {
  auto data = engine::Json::Table({{"path", GetRelativePath(containingObject)}, {"type", engine::EnumName(type_)}});
  const Component* ownComponent = component();
  if (const Class* type = ownComponent ? Class::Of(*ownComponent) : nullptr) data.Set("componentType", type->Name());
  return data;
}

void UIObject::Deserialize(SceneObject* containingObject, const engine::Json& data) {
  if (!containingObject) return engine::log::Error("UIObject was passed a null containingObject.");
  std::string_view path = data["path"].Text();
  path.remove_prefix(std::min(path.find_first_not_of('/'), path.size()));
  SceneObject* object = path.empty() ? containingObject : Util::GetObjectExactMatch(containingObject, path);
  type_ = engine::ParseEnum<Type>(data["type"].Text()).value_or(Type::SceneObject);
  if (type_ == Type::SceneObject) {
    obj_ = object;
  } else {
    obj_ = object ? FindComponent(*object, data["componentType"].Text()) : nullptr;
  }
}

}  // namespace Hux
