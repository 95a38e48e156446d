#include "client/region/RegionManager.h"

#include "client/modes/GameModePropertiesInitializer.h"
#include "client/world/camera/CameraUtils.h"
#include "client/world/camera/SimpleGroundCameraMode.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(RegionManager, engine::Component);

void RegionManager::OnCreate() {
  constexpr float kDragSqrThreshold = 800;  // in pixels
  instance_ = this;
  cameraDirector_ = Owner().Add<GroundCameraDirector>();
  const auto* properties = GameModePropertiesInitializer::Instance();
  cameraDirector_->Initialize(properties ? properties->GameCamera.Get() : nullptr, CamMount.Get(), CameraConfig.Get(),
                              kDragSqrThreshold);
  Owner().Add<SimpleGroundCameraMode>()->CameraDirector = cameraDirector_;  // which hears the fingers
}

void RegionManager::RefreshMapPre(std::string_view) {
  cameraDirector_->ForceUpdate(cameraDirector_->InitialLookAtPosition);
}

void RegionManager::RefreshMapPost(std::string_view) { StateReady = true; }

void RegionManager::RegionShutdown() {
  cameraDirector_->InterruptTransition();  // whoever waits for the camera hears of it while the base is still there
  StateReady = false;
}

engine::Camera* RegionManager::GUICamera() { return CameraUtils::UICamera(); }

void RegionManager::BeginBuildingPlacement(const BuildingConfig&, engine::Vector2, bool) {}
bool RegionManager::IsBuildingPlacementModeActive() const { return false; }
void RegionManager::BeginBuildingMove(const std::shared_ptr<BuildingData>&, engine::Vector2) {}
void RegionManager::ConfirmBuildingMove() {}
void RegionManager::CancelBuildingMode() {}
void RegionManager::MoveToPos(const engine::Vector3&, float, Hux::Action<>, Hux::Action<>) {}
void RegionManager::MoveTo(engine::SceneObject&, Hux::Action<>, Hux::Action<>) {}
void RegionManager::MoveToAndOpen(bool, engine::SceneObject&) {}
void RegionManager::GetBuildPopupBuilding(const BuildingConfig&, Hux::Action<const Model&> callback) { callback({}); }
void RegionManager::ReturnToBuildingPoolContainer(engine::SceneObject&) {}
void RegionManager::HideHudElements() {}
void RegionManager::ShowHudElements() {}
