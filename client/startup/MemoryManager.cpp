/*
 * Unloads assets when memory runs short, through one component on an object that survives scene
 * changes.
 */
#include "client/startup/MemoryManager.h"

#include "client/assets/Assets.h"
#include "engine/core/Class.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

REGISTER_CLASS(MemoryManager, engine::Component);

static constexpr const char* kMemoryManager = "MemoryManager";
// Further warnings within this time are ignored, because they belong to the same shortage.
static constexpr float kMemoryWarningIntervalSeconds = 5;

void MemoryManager::Init() {
  // The object's name marks that Init has run, so further calls add nothing.
  if (engine::World::Instance().Find(kMemoryManager)) return;
  engine::SceneObject* object = engine::SceneObject::Create(kMemoryManager);
  object->KeepAcrossScenes();
  object->Add<MemoryManager>();
}

void MemoryManager::MemoryWarning(const std::string&) {
  // Ignored warnings don't move the time, so a steady stream still flushes again once more than 5
  // seconds have passed.
  if (engine::time::Game() - lastMemoryWarning <= kMemoryWarningIntervalSeconds) return;
  lastMemoryWarning = engine::time::Game();
  Hux::Assets::FlushAllAndUnload();
}
