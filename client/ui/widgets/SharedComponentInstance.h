#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "client/ui/widgets/UIDependency.h"
#include "engine/core/Class.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace Hux {

// Holds the place of a piece that many screens show, such as a row or a card: it puts a copy of the template below
// itself, and gives it the values that this screen has for it. It is ready when all within the piece is.
class SharedComponentInstance : public engine::Component, public UIDependency {
 public:
  engine::Ref<engine::SceneObject> objectTemplate;
  bool setTemplateLayerToParent = true;  // the piece lies on the layer of its window; else on the template's
  bool autoSaveProperties = true;        // AutoSave counts for this one
  // JSON: for each component that the template's SharedComponent lists a table of its fields. Its key is the class with
  // a number, "Hux.PriceTag.0" being the first of that class.
  std::string serializedProperties;
  Action<> instanceReady;  // comes before onReadyCallback

  engine::SceneObject* Instance() const { return instance_.Get(); }
  bool IsReady() const override { return isInstanceReady_; }
  void Load();  // makes the piece anew
  void Save();  // takes the values of the piece as those of this screen
  void AutoSave();  // the same, after those of all such pieces within it

  static void describe(auto& type) {
    type.field("template", &SharedComponentInstance::objectTemplate).main();
    Fields<&SharedComponentInstance::setTemplateLayerToParent, &SharedComponentInstance::autoSaveProperties,
           &SharedComponentInstance::serializedProperties>(type);
  }

 protected:
  void OnCreate() override { Load(); }
  void OnDisable() override { TellDeactivated(); }
  void OnDestroy() override { TellDeactivated(); }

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
