/*
 * Keeps clouds in place relative to a camera in two independent ways. WorldCameraCloudComponent
 * puts them where the line of sight crosses their height, and hides them when the camera is too
 * low or the store doesn't want them. WorldCameraCloudController keeps the horizontal offset found
 * at its start.
 */
#include "client/world/render/WorldCameraCloudComponent.h"

#include "client/core/runtime/Util.h"
#include "client/session/NoxTimeManager.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/camera/WorldCameraStore.h"

using engine::Vector3;

REGISTER_CLASS(WorldCameraCloudController, engine::Component);
REGISTER_CLASS(worldCameraCloudsFollower, engine::Component, "WorldCameraCloudsFollower");

void WorldCameraCloudComponent::ComponentDidMount() {
  const engine::SceneObject* mesh = Hux::Util::GetObjectExactMatch(refGameObject, "Mesh");
  height = mesh ? mesh->Position().y : 0;
  Listen(NoxTimeManager::Instance().OnUpdate, &WorldCameraCloudComponent::OnUpdate);
}

void WorldCameraCloudComponent::OnUpdate() {
  const WorldCameraStore& store = WorldCameraStore::Instance();
  const GroundCameraDirector* director = store.CameraDirector();
  if (!director || !refGameObject) return;
  const Vector3 camera = director->CurrentTransform->Position();
  const Vector3 view = director->CurrentLookAtPoint() - camera;
  // view.y is negative when looking down. For a height of 0 or more, this condition also rules out
  // a division by zero below.
  aboveClouds = height < -view.y;
  if (aboveClouds) {
    // With clouds at 20 and the camera 100 above the ground, this is 1 - 0.2 = 0.8.
    const float fraction = 1 + height / view.y;  // where the view meets the clouds: 0 at the camera, 1 on the ground
    refGameObject->SetPosition({camera.x + view.x * fraction, 0, camera.z + view.z * fraction});
  }
  refGameObject->SetActive(aboveClouds && store.WantsClouds());
}

void WorldCameraCloudController::OnStart() {
  if (!CloudObj) return;
  m_offset = CloudObj->Position() - Owner().Position();
  m_height = CloudObj->Position().y;
}

void WorldCameraCloudController::OnUpdate() {
  if (!CloudObj) return;
  const Vector3 position = Owner().Position() + m_offset;
  CloudObj->SetPosition({position.x, m_height, position.z});
}
