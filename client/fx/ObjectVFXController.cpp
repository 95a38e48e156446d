/*
 * Resolves the index text of a clip event to an entry of VFXSpawns and starts or ends that entry's
 * effect. A one-shot effect is started and not kept, while a looping one is stored in
 * VFXObjectInstance until End() expires it. OnVFXOff(), a repeated OnVFXOn() and OnDisable() share
 * that path.
 */
#include "client/fx/ObjectVFXController.h"

#include "client/fx/ClipEvents.h"
#include "client/fx/VFXManager.h"

REGISTER_CLASS(ObjectVFXController, engine::Component);

ObjectVFXController::VFXSpawn* ObjectVFXController::Find(const std::string& index) {
  return ClipEvents::FindByIndex(VFXSpawns, ClipEvents::ParseNumber(index));
}

engine::SceneObject* ObjectVFXController::CreateVFX(const VFXSpawn& spawn, bool loop) const {
  if (!spawn.VFXSpawnDummy) return nullptr;
  return VFXManager::CreateFX(spawn.VFXObject.Get(), spawn.VFXSpawnDummy->Position(), engine::kNoRotation,
                              engine::Vector3(1), {}, static_cast<int>(VFXSpawns.size()), loop);
}

void ObjectVFXController::OnVFXSpawn(const std::string& index) {
  if (const VFXSpawn* spawn = Find(index)) CreateVFX(*spawn, /*loop=*/false);
}

void ObjectVFXController::OnVFXOn(const std::string& index) {
  VFXSpawn* spawn = Find(index);
  if (!spawn) return;
  // Without this, a second event for the same index would overwrite the reference to the running
  // effect, and End() could no longer reach it.
  End(*spawn);
  spawn->VFXObjectInstance = CreateVFX(*spawn, /*loop=*/true);
}

void ObjectVFXController::OnVFXOff(const std::string& index) {
  if (VFXSpawn* spawn = Find(index)) End(*spawn);
}

void ObjectVFXController::End(VFXSpawn& spawn) {
  const auto effect = std::exchange(spawn.VFXObjectInstance, nullptr);
  if (effect && spawn.VFXObject) VFXManager::SetVFXExpired(*spawn.VFXObject, effect.Get());
}

void ObjectVFXController::OnDisable() {
  for (VFXSpawn& spawn : VFXSpawns) End(spawn);
}
