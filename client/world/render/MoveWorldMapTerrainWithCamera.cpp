#include "client/world/render/MoveWorldMapTerrainWithCamera.h"

#include "client/world/camera/WorldCameraStore.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(MoveWorldMapTerrainWithCamera, engine::Component);

void MoveWorldMapTerrainWithCamera::UpdateTransform() {
  const engine::Camera* camera = WorldCameraStore::Instance().Camera();
  if (!camera) return;
  const engine::Vector3 place = camera->Owner().Position();
  Owner().SetPosition({place.x, Owner().Position().y, place.z});
}
