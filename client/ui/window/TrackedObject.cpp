#include "client/ui/window/TrackedObject.h"

#include <fmt/format.h>

#include "client/ui/widgets/UIUtils.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"

namespace Hux::UI {

using engine::Class;
using engine::Field;
using engine::Json;

const Field* TrackedProperty::Find(engine::Object& owner, std::string_view name) {
  const Class* type = Class::Of(owner);
  return type ? type->FindField(name) : nullptr;
}

std::string TrackedProperty::ToString() const {
  const engine::Object* object = owner.Get();
  return fmt::format("[TrackedProperty: owner={}, property={}]", object ? engine::TypeName(typeid(*object)) : "null",
                     property ? property->name : "null");
}

Json TrackedProperty::Serialize() const { return property ? Json::Table({{"name", property->name}}) : Json::Table(); }

const TrackedProperty* TrackedObject::GetTrackedProperty(const Field& property) const {
  return engine::Find(properties_, &property, &TrackedProperty::property);
}

void TrackedObject::AddTrackedProperty(const Field& property) {
  if (!GetTrackedProperty(property)) properties_.push_back({uiObject.obj(), &property});
}

void TrackedObject::RemoveTrackedProperty(const Field& property) {
  std::erase_if(properties_, [&](const TrackedProperty& tracked) { return tracked.property == &property; });
}

std::string TrackedObject::ToString() const {
  engine::SceneObject* object = uiObject.sceneObject();
  std::string text = fmt::format("[TrackedObject: obj='{}', type='{}']\n",
                                 object ? UIUtils::GetFullName(object) : "null", engine::EnumName(uiObject.type()));
  for (const TrackedProperty& each : properties_) text += each.ToString() + "\n";
  return text;
}

std::string TrackedObject::GetRelativePath(engine::SceneObject& containingObject) const {
  engine::SceneObject* object = uiObject.sceneObject();
  if (object && object->IsBelow(containingObject)) return uiObject.GetRelativePath(containingObject);
  engine::log::Error("Tracked Object Path did not start with the owner path!\nownerPath:{}\ntrackedObjPath:{}\n",
                     UIUtils::GetFullName(&containingObject), UIUtils::GetFullName(object));
  return {};
}

Json TrackedObject::Serialize(engine::SceneObject& containingObject) const {
  Json properties = Json::Table();
  for (const TrackedProperty& tracked : properties_) {
    properties.Set(fmt::format("prop{}", properties.Size()), tracked.Serialize());
  }
  return Json::Table(
      {{"uiObject", uiObject.Serialize(containingObject)}, {"props", properties}, {"propCount", properties_.size()}});
}

void TrackedObject::Deserialize(engine::SceneObject* containingObject, const Json& data) {
  if (!containingObject) return engine::log::Error("TrackedObject was passed a null containingObject.");
  uiObject = UIObject(containingObject, data["uiObject"]);
  properties_.clear();
  for (std::int64_t i = 0; i < data["propCount"].Integer(); ++i) {
    const std::string key = fmt::format("prop{}", i);
    const Json& property = data["props"][key];
    engine::Object* owner = uiObject.obj();
    if (!property.IsTable()) {
      engine::log::Error("Data for property called '{}' was not found.", key);
    } else if (!owner) {
      engine::log::Warning("uiObject reference is missing. Was an object of the hierarchy renamed?");
    } else {
      const std::string_view name = property["name"].Text();
      properties_.push_back({owner, TrackedProperty::Find(*owner, name)});
      if (properties_.back().property) continue;
      engine::log::Warning("Tracked Property was unable to find Property '{}' on type '{}'.", name,
                           engine::TypeName(typeid(*owner)));
    }
  }
}

}  // namespace Hux::UI
