/*
 * Finds the cameras of the user interface by name once and switches them on or off later.
 */
#include "client/world/camera/CameraManager.h"

#include <fmt/format.h>

#include <memory>
#include <stdexcept>

#include "engine/scene/World.h"

static std::unique_ptr<CameraManager> cameraManager;

void CameraManager::Init() {
  // The lookup is never empty, as the constructor fills it or throws. Its first reference turns
  // null when the user interface is destroyed, and the cameras are then looked up again.
  const bool exists = cameraManager && cameraManager->cameraLookup.begin()->second;
  // If the constructor throws, the previous manager stays in place.
  if (!exists) cameraManager.reset(new CameraManager);
}

CameraManager* CameraManager::Instance() { return cameraManager.get(); }

CameraManager::CameraManager() {
  for (const char* name : {"Camera", "CameraBG", "Camera3D"}) {
    engine::SceneObject* camera = engine::World::Instance().Find(fmt::format("HuxUI_Root/{}", name));
    if (!camera) throw std::runtime_error(fmt::format("Could not find camera \"{}\" under HuxUI_Root", name));
    cameraLookup.emplace(name, camera);
  }
  SetActive("Camera3D", /*active=*/false);
}

void CameraManager::SetActive(std::string_view name, bool active) {
  const auto found = cameraLookup.find(name);
  if (found == cameraLookup.end()) return log.Error("Could not find camera with name= {0}", name);
  if (found->second) found->second->SetActive(active);
}
