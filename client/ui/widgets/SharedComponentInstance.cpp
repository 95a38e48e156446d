/*
 * Keeps a copy of a shared template below a placeholder object and transfers field values between
 * that copy and a JSON string. Loading removes old copies, creates a new one, writes the stored
 * values into it and then waits for the UI dependencies before reporting readiness. Saving goes
 * the other way and needs an instance to read from. Both directions take their keys from
 * ForEachSerialized, so a value returns to the component it came from as long as the listed
 * components keep their order.
 */
#include "client/ui/widgets/SharedComponentInstance.h"

#include <map>

#include "client/core/data/JSON.h"
#include "client/core/data/Serialization.h"
#include "client/ui/widgets/SharedComponent.h"
#include "client/ui/widgets/UIUtils.h"
#include "client/ui/window/Window.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"

namespace Hux {

REGISTER_CLASS(SharedComponent, engine::Component);
REGISTER_CLASS(SharedComponentInstance, engine::Component);

using engine::Class;
using engine::Component;
using engine::Field;
using engine::Json;
using engine::SceneObject;

void SharedComponentInstance::Load() {
  CleanupOldInstances();
  CreateInstance();
  ApplySerializedProperties();
  UIUtils::WaitForUIDependencies({this, &SharedComponentInstance::OnUIDependenciesReady},
                                 UIUtils::GetUIDependencies(this));
}

// Removes the previous instance, or one that was copied along with this object.
void SharedComponentInstance::CleanupOldInstances() {
  isInstanceReady_ = false;
  // Collected first, so that the list of children is not changed while it is being walked. The
  // suffix is enough for removal, so no other direct child may have a name ending in it.
  std::vector<engine::Ref<SceneObject>> old;
  for (const auto& child : Owner().Children()) {
    if (child.get() == instance_ || child->Name().ends_with(InstanceNameSuffix)) old.emplace_back(child.get());
  }
  for (const auto& each : old) Util::Destroy(each);
}

void SharedComponentInstance::CreateInstance() {
  if (!objectTemplate) {
    engine::log::Error("The template of this shared component instance is missing\n{}", UIUtils::GetFullName(&Owner()));
    return;
  }
  instance_ = Util::AddChild(&Owner(), objectTemplate);
  instance_->SetName(objectTemplate->Name() + std::string(InstanceNameSuffix));
  // With setTemplateLayerToParent set and no window found above, the layers are left as they are.
  if (!setTemplateLayerToParent) {
    Util::SetLayerRecursive(instance_, objectTemplate->Layer());
  } else if (const auto* window = Util::FindComponentUpwards<Window>(instance_)) {
    Util::SetLayerRecursive(instance_, window->Owner().Layer());
  }
}

// ---- Overridden values

// Visits the components that the template lists, on the root object of the instance.
void SharedComponentInstance::ForEachSerialized(
    const std::function<void(Component&, const std::string& key)>& visit) const {
  const auto* shared = Util::FindComponent<SharedComponent>(instance_);
  if (!shared) return;
  // The numbers count listed components of a class only. Of three PriceTags with the second one
  // unlisted, the first gets PriceTag.0 and the third PriceTag.1.
  std::map<std::string_view, int> counts;
  for (const auto& component : instance_->Components()) {
    const Class* type = Class::Of(*component);
    if (!type || !engine::Contains(shared->serializedComponents, component.get())) {
      continue;
    }
    visit(*component, type->Name() + "." + std::to_string(counts[type->Name()]++));
  }
}

void SharedComponentInstance::ApplySerializedProperties() {
  if (serializedProperties.empty()) return;
  const Json properties = JSON::Parse(serializedProperties);
  ForEachSerialized([&](Component& component, const std::string& key) {
    const Class& type = *Class::Of(component);
    for (const Field& field : type.Fields()) {
      // Reads into a fresh value and sets the field only on success, so fields that the JSON lacks
      // keep the template's value.
      const auto value = field.type->Make();
      const bool hasValue =
          field.stored && Serialization::DeserializeUntyped(field.name, properties[key], *field.type, value.get());
      if (hasValue) field.Set(type.Self(&component), field.type->Write(value.get()));
    }
  });
}

void SharedComponentInstance::Save() {
  if (!instance_) {
    engine::log::Error("Cannot save until an instance exists. Load first.");
    return;
  }
  // Starts from an empty table, so keys of components that no longer exist drop out of the string.
  Json properties = Json::Table();
  ForEachSerialized([&](Component& component, const std::string& key) {
    const Class& type = *Class::Of(component);
    Json fields = Json::Table();
    for (const Field& field : type.Fields()) {
      const auto value = field.type->Make();
      if (!field.stored || !field.type->Read(value.get(), field.Get(type.Self(&component)), nullptr)) continue;
      fields.Set(field.name, Serialization::Serialize(*field.type, value.get(), /*skipDefaults=*/true));
    }
    properties.Set(key, fields);
  });
  serializedProperties = JSON::Stringify(properties);
}

static void AutoSaveWithin(const SceneObject& object) {
  for (const auto& child : object.Children()) {
    auto* nestedInstance = child->Get<SharedComponentInstance>();
    // The nested instance goes through its own children. If its autoSaveProperties is false, the
    // instances below it are skipped as well.
    if (nestedInstance) {
      nestedInstance->AutoSave();
    } else {
      AutoSaveWithin(*child);
    }
  }
}

void SharedComponentInstance::AutoSave() {
  if (!autoSaveProperties) return;
  AutoSaveWithin(Owner());
  Save();
}

void SharedComponentInstance::OnUIDependenciesReady() {
  // Set first, so that listeners already see IsReady() return true.
  isInstanceReady_ = true;
  engine::NotifyAll([this] { return "SharedComponentInstance.instanceReady of " + ObjectName(); }, instanceReady);
  NotifyReady();
}

}  // namespace Hux
