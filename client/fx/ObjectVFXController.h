#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

// Plays effects at places of its object, for the events of its clips, which say by a number which one.
class ObjectVFXController : public engine::Component {
 public:
  struct VFXSpawn {
    engine::Ref<engine::SceneObject> VFXObject;          // a template
    engine::Ref<engine::SceneObject> VFXSpawnDummy;      // where
    engine::Ref<engine::SceneObject> VFXObjectInstance;  // while it is on

    static void describe(auto& type) { Fields<&VFXSpawn::VFXObject, &VFXSpawn::VFXSpawnDummy>(type); }
  };
  std::vector<VFXSpawn> VFXSpawns;

  void OnVFXSpawn(const std::string& index);  // once
  void OnVFXOn(const std::string& index);     // until it is off
  void OnVFXOff(const std::string& index);

  static void describe(auto& type) {
    Fields<&ObjectVFXController::VFXSpawns>(type);
    type.method("OnVFXSpawn", &ObjectVFXController::OnVFXSpawn);
    type.method("OnVFXOn", &ObjectVFXController::OnVFXOn);
    type.method("OnVFXOff", &ObjectVFXController::OnVFXOff);
  }

 protected:
  void OnDisable() override;

 private:
  VFXSpawn* Find(const std::string& index);
  engine::SceneObject* CreateVFX(const VFXSpawn& spawn, bool loop) const;
  static void End(VFXSpawn& spawn);
};
