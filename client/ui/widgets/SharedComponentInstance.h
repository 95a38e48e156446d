#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "client/ui/widgets/UIDependency.h"
#include "engine/core/Class.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace Hux {

// Placeholder for a template that many screens share, such as a row or a card: creates a copy of it below itself, and
// applies this screen's values. It is ready once everything in the copy is.
class SharedComponentInstance : public engine::Component, public UIDependency {
 public:
  engine::Ref<engine::SceneObject> objectTemplate;
  bool setTemplateLayerToParent = true;  // puts the copy on the layer of its window; false: on the template's layer
  bool autoSaveProperties = true;        // false: AutoSave skips this instance
  // JSON with the fields of each component that the template's SharedComponent lists. The keys are class names with a
  // number; "Hux.PriceTag.0" is the first component of that class.
  std::string serializedProperties;
  Action<> instanceReady;  // called before onReadyCallback

  engine::SceneObject* Instance() const { return instance_.Get(); }
  bool IsReady() const override { return isInstanceReady_; }
  void Load();      // creates the copy, replacing a previous one
  void Save();      // stores the copy's current values in `serializedProperties`
  void AutoSave();  // saves all nested instances, then this one

  static void describe(auto& type) {
    type.field("template", &SharedComponentInstance::objectTemplate).main();
    Fields<&SharedComponentInstance::setTemplateLayerToParent, &SharedComponentInstance::autoSaveProperties,
           &SharedComponentInstance::serializedProperties>(type);
  }

 protected:
  void OnCreate() override { Load(); }
  void OnDisable() override { NotifyDeactivated(); }
  void OnDestroy() override { NotifyDeactivated(); }

 private:
  static constexpr std::string_view InstanceNameSuffix = "[Instance]";
  void CleanupOldInstances();
  void CreateInstance();
  void ForEachSerialized(const std::function<void(engine::Component&, const std::string& key)>& visit) const;
  void ApplySerializedProperties();
  void OnUIDependenciesReady();

  engine::Ref<engine::SceneObject> instance_;
  bool isInstanceReady_ = false;
};

}  // namespace Hux
