#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/ui/window/UIObject.h"

namespace Hux::UI {

// A property of an object, identified by its name in the class description.
struct TrackedProperty {
  engine::Ref<engine::Object> owner;
  const engine::Field* property = nullptr;  // null if the class has no property of that name

  std::string ToString() const;
  engine::Json Serialize() const;
  static const engine::Field* Find(engine::Object& owner, std::string_view name);
};

// Some properties of an object of a screen, in a form that can be stored.
class TrackedObject {
 public:
  TrackedObject() = default;
  explicit TrackedObject(UIObject uiObject) : uiObject(std::move(uiObject)) {}
  TrackedObject(engine::SceneObject* containingObject, const engine::Json& data) {
    Deserialize(containingObject, data);
  }

  UIObject uiObject;

  const std::vector<TrackedProperty>& TrackedProperties() const { return properties_; }
  void AddTrackedProperty(const engine::Field& property);  // ignores properties that are tracked already
  void RemoveTrackedProperty(const engine::Field& property);
  const TrackedProperty* GetTrackedProperty(const engine::Field& property) const;

  std::string ToString() const;  // describes the object, then each property on its own line

  // Like UIObject::GetRelativePath, but also logs an error if there is no object.
  std::string GetRelativePath(engine::SceneObject& containingObject) const;

  engine::Json Serialize(engine::SceneObject& containingObject) const;
  void Deserialize(engine::SceneObject* containingObject, const engine::Json& data);

 private:
  std::vector<TrackedProperty> properties_;
};

}  // namespace Hux::UI
