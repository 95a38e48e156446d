/*
 * Sets up and takes back the light and camera of a map. InitLighting needs the world camera to
 * exist already, and SwitchToMapCamera then puts that camera in place of the main one.
 * ReleaseCamera turns the map light off and, if asked, the main camera on, but leaves it to the
 * caller to disable the map's own camera. The light model is a global keyword, so it stays on for
 * whatever is drawn next until ReleaseCamera runs.
 */
#include "client/modes/world/MapScene.h"

#include <cmath>

#include "client/modes/GameModePropertiesInitializer.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/camera/MainGameCamera.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/render/SceneHelper.h"
#include "client/world/render/VerdanceClock.h"
#include "engine/assets/Resources.h"
#include "engine/render/Globals.h"

namespace WylGameplay {

static void SetMapLight(bool on) {
  engine::render::GlobalKeywords().Set("USE_NEW_WORLD_LIGHT_MODEL", on);
  if (auto* clock = VerdanceClock::Instance()) clock->IsAlwaysSunny = on;
}

engine::DirectionalLight* MapScene::InitLighting(engine::SceneObject& root, const char* settings) {
  engine::Camera* camera = WorldCameraStore::Instance().Camera();
  GameModePropertiesInitializer::Instance()->Initialize(
      *engine::resources::Load<GameModePropertiesConfig>("Config/ScriptableObjects/WorldGameModePropertiesConfig"), {},
      camera);
  SetMapLight(true);
  auto* helper = engine::resources::LoadTemplate(settings)->Instantiate(&root)->GetInChildren<SceneHelper>();
  helper->overrideWithKingCamera = false;
  helper->playerCamera = camera;
  helper->ReloadLighting();
  return SceneHelper::FindKingLight();
}

void MapScene::SwitchToMapCamera() {
  WorldCameraStore::Instance().Camera()->SetEnabled(true);
  if (auto* camera = MainGameCamera::Instance()) camera->Camera()->SetEnabled(false);
  WorldCameraStore::HideBackground();
  MainGameCamera::HideBackground();
}

void MapScene::ReleaseCamera(bool isMainCameraNext) {
  auto* camera = MainGameCamera::Instance();
  if (camera && isMainCameraNext) camera->Camera()->SetEnabled(true);
  SetMapLight(false);
}

void MapScene::ZoomToGround(GroundCameraDirector& director) {
  constexpr float kHeight = 20;
  const engine::Vector3 lookAt = director.CurrentLookAtPoint();
  // Turns the height into a length along the slanted line of sight: with a MinAngle of 30 degrees
  // it would be 20 / 0.5 = 40.
  const float distance = kHeight / std::sin(glm::radians(director.MinAngle));
  director.MoveTo({lookAt.x, kHeight, lookAt.z}, director.GetZoomFromDistanceWithPen(distance), 0.75f);
}

}  // namespace WylGameplay
