#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

// Plays effects on events of the object's animation clips. Each event passes an index into VFXSpawns.
class ObjectVFXController : public engine::Component {
 public:
  struct VFXSpawn {
    engine::Ref<engine::SceneObject> VFXObject;          // a template
    engine::Ref<engine::SceneObject> VFXSpawnDummy;      // where the effect plays
    engine::Ref<engine::SceneObject> VFXObjectInstance;  // null while the effect is off

    static void describe(auto& type) { Fields<&VFXSpawn::VFXObject, &VFXSpawn::VFXSpawnDummy>(type); }
  };
  std::vector<VFXSpawn> VFXSpawns;

  void OnVFXSpawn(const std::string& index);  // plays the effect once
  void OnVFXOn(const std::string& index);     // plays the effect until OnVFXOff()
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
