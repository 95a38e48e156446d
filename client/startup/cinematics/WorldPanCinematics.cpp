/*
 * Plays cinematics around the player's base with the map's own camera, which is borrowed and has
 * to be given back. On start the camera object becomes a child of the base, and the static
 * cameraHolder_, shared by these cinematics, records which one owes its return. An ending either
 * puts the camera back under its original parent and enables the ground camera, or clears the
 * holder so that the next cinematic continues from the same position. A skip gives the camera back
 * behind a black screen, and OnDestroy does it for a scene that ends while still holding the
 * camera.
 */
#include "client/startup/cinematics/WorldPanCinematics.h"

#include "client/fx/VFXManager.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/rules/world/EntityUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/startup/cinematics/CinematicTracks.h"
#include "client/startup/cinematics/WorldIntroData.h"
#include "client/ui/kit/TransitionOverlay.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/data/HexGrid.h"
#include "client/world/data/WorldManager.h"
#include "client/world/render/TerrainChunkManager.h"
#include "engine/scene/World.h"

namespace WylApp {

REGISTER_CLASS(WorldPanCinematic, CinematicController);
REGISTER_CLASS(WorldPanCinematic_01, WorldPanCinematic);
REGISTER_CLASS(WorldPanCinematic_02, WorldPanCinematic);
REGISTER_CLASS(ActivateDustCloudsOnBase, engine::Component);

using engine::SceneObject;

// Hides an object of any loaded scene.
static void Hide(std::string_view name) {
  if (SceneObject* object = engine::World::Instance().Find(name)) object->SetActive(false);
}

// ---- Borrowing the map's camera

void WorldPanCinematic::OnStart() {
  CinematicController::OnStart();
  // Must come before AttachCameraAndProps, which moves the mainCamera found here. If the data
  // turns out to be missing, the camera is bound to the tracks but stays under its parent and this
  // cinematic doesn't become the holder.
  BindCamera();
  const auto* data = CinematicManager::Instance().cinematicData.GetIf<WorldIntroData>();
  if (!data || !data->homebaseTransform) {
    return engine::log::Error("cinematicData for the {} is not of type WorldIntroData or doesn't exist", logName_);
  }
  AttachCameraAndProps(*data->homebaseTransform, data->originalCameraParent);
}

void WorldPanCinematic::BindCamera() {
  const WorldCameraStore& cameras = WorldCameraStore::Instance();
  groundCamera = cameras.CameraDirector();
  mainCamera = cameras.Camera() ? &cameras.Camera()->Owner() : nullptr;
  if (Tracks()) CinematicManager::Instance().InitTimeline(*Tracks(), mainCamera.Get());
}

void WorldPanCinematic::AttachCameraAndProps(SceneObject& parent, const engine::Ref<SceneObject>& cameraParent) {
  // While another cinematic still holds the camera, its saved parent is taken over, so a chain of
  // holders keeps leading back to the same original parent.
  originalCameraParent = cameraHolder_ ? cameraHolder_->originalCameraParent : cameraParent;
  if (mainCamera) {
    mainCamera->SetParent(&parent);
    cameraHolder_ = this;
  }
  if (stagedProps) {
    stagedProps->SetParent(&parent);
    stagedProps->SetLocalPosition(engine::Vector3(0));
  }
}

bool WorldPanCinematic::IsReady() { return groundCamera && groundCamera->CameraRigTransform(); }
// Uses groundCamera unchecked, so it must not run before IsReady has returned true.
void WorldPanCinematic::Begin() { groundCamera->Disable(); }

void WorldPanCinematic::RestoreCamera() {
  engine::Destroy(stagedProps);
  if (cameraHolder_ && cameraHolder_ != this) return;  // the next cinematic took the camera while the screen was black
  if (auto* terrain = TerrainChunkManager::GetInstance()) terrain->ResetDimensions();
  // Without a holder only the terrain is reset and the camera stays where it is. The exchange also
  // makes a second call stop here.
  if (!std::exchange(cameraHolder_, nullptr)) return;
  if (mainCamera) mainCamera->SetParent(originalCameraParent.Get());
  if (!groundCamera) return;
  groundCamera->Enable();
  groundCamera->ReturnToRig(-1);
}

void WorldPanCinematic::EndAndKeepCamera() {
  // With the holder cleared, OnDestroy leaves the camera under the base, and the next cinematic
  // takes the original parent from its own data.
  cameraHolder_ = nullptr;
  engine::Destroy(stagedProps);
  End();
}

void WorldPanCinematic::EndAndRestoreCamera() {
  if (auto* overlay = TransitionOverlay::Instance()) overlay->TransitionUnSquint(0.5f);
  RestoreCamera();
  End();
}

void WorldPanCinematic::FadeOutAndSkip() {
  constexpr float kSecondsUntilBlack = 0.6f;
  if (auto* overlay = TransitionOverlay::Instance()) {
    overlay->TransitionInOut(0.8f, 0.5f, 1, engine::Color(0, 0, 0, 1), /*disableInput=*/true);
  }
  After(kSecondsUntilBlack, [this] {
    // Until the delay has passed this cinematic remains the holder, so another one can still take
    // the camera over; RestoreCamera then leaves it alone.
    RestoreCamera();
    EndSkipped();
  });
}

// Also skips the rest of the series, by completing the tutorial module that plays it.
void WorldPanCinematic::Skip() {
  FadeOutAndSkip();
  NUEStore& tutorial = NUEStore::Instance();
  if (tutorial.GetState()->NUEActive()) {
    tutorial.HandleEnterExitAction("ShowWMCommanders", {});  // now, because it would clear the next step's delay
    tutorial.SetModuleComplete();
  }
  // Called at once, whereas End follows only after the 0.6 seconds of the fade.
  NotifyEnded(sceneName);
}

void WorldPanCinematic::EndSkipped() { End(); }

// However the scene ends, the camera must not stay a child of the base, or it would be destroyed with it.
void WorldPanCinematic::OnDestroy() {
  if (cameraHolder_ == this) RestoreCamera();
  CinematicController::OnDestroy();
}

// ---- WorldPanCinematic_01

void WorldPanCinematic_01::OnStart() {
  WorldPanCinematic::OnStart();
  if (sceneName == CinematicManager::Instance().WORLD_PAN_CINE_01) Hide("CloudMesh");
  // EndAndKeepCamera does not undo this override; it is RestoreCamera that resets the dimensions.
  if (auto* terrain = TerrainChunkManager::GetInstance()) terrain->OverrideDimensions(39, 39);
}

// ---- WorldPanCinematic_02

void WorldPanCinematic_02::OnStart() {
  WorldPanCinematic::OnStart();
  if (sceneName == CinematicManager::Instance().WORLD_PAN_CINE_04) Hide("pce_kovant_baseCommanderVehicle_01_pre");
}

// ---- Dust

void ActivateDustCloudsOnBase::OnStart() {
  const auto context = WorldManager::PrimaryContinentContext();
  const auto base = context ? WorldShared::EntityUtils::GetHomeBase(*context, LocalPlayerUtils::uid()) : nullptr;
  // Without a continent or a home base there is no position for the dust, so none is created.
  if (!base) return;
  VFXManager::CreateFX("vfx_deployDust_generic_01_pre", HexGrid::HexToWorld(base->pos.next), engine::kNoRotation,
                       {1, 5, 1}, {}, /*max=*/1000, /*loop=*/false);
}

}  // namespace WylApp
