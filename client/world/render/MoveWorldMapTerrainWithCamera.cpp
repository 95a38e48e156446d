/*
 * Copies the camera's x and z to the object and leaves its y alone; without a camera the object
 * stays where it is.
 */
#include "client/world/render/MoveWorldMapTerrainWithCamera.h"

#include "client/world/camera/WorldCameraStore.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(MoveWorldMapTerrainWithCamera, engine::Component);

void MoveWorldMapTerrainWithCamera::UpdateTransform() {
  const engine::Camera* camera = WorldCameraStore::Instance().Camera();
  if (!camera) return;
  const engine::Vector3 position = camera->Owner().Position();
  Owner().SetPosition({position.x, Owner().Position().y, position.z});
}
