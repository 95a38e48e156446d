#include "client/region/RegionManager.h"

#include "client/modes/GameModePropertiesInitializer.h"
#include "client/world/camera/CameraUtils.h"
#include "client/region/input/RegionGameModeDefault.h"
#include "client/world/camera/VistaViewCameraController.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(RegionManager, engine::Component);

void RegionManager::OnCreate() {
  constexpr float kDragSqrThreshold = 800;  // in pixels
  instance_ = this;
  cameraDirector_ = Owner().Add<GroundCameraDirector>();
  const auto* properties = GameModePropertiesInitializer::Instance();
  cameraDirector_->Initialize(properties ? properties->GameCamera.Get() : nullptr, CamMount.Get(), CameraConfig.Get(),
                              kDragSqrThreshold);
  PushGameMode(std::make_shared<RegionGameModeDefault>(*this), false);
}

void RegionManager::OnDestroy() {
  beingDestroyed_ = true;
  while (!m_gameModeStack.empty()) PopGameMode(true);
}

// ---- What fingers mean

bool RegionManager::PushGameMode(std::shared_ptr<RegionGameMode> newGameMode, bool preventSame) {
  if (!m_gameModeStack.empty()) {
    RegionGameMode& top = *m_gameModeStack.back();
    if (preventSame && typeid(top) == typeid(*newGameMode)) {
      engine::log::Warning("Can't add same mode to stack multiple times.");
      return false;
    }
    top.Deactivate();
  }
  m_gameModeStack.push_back(newGameMode);  // it may find at once that it has nothing to do
  newGameMode->Activate();
  return true;
}

void RegionManager::PopGameMode(bool allowEmptyStack) {
  if (m_gameModeStack.size() <= (allowEmptyStack ? 0u : 1u)) return;
  const auto over = std::move(m_gameModeStack.back());
  m_gameModeStack.pop_back();
  over->Deactivate();
  if (!m_gameModeStack.empty()) m_gameModeStack.back()->Activate();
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

engine::Plane RegionManager::GetCollidePlane() const {
  return cameraDirector_ ? cameraDirector_->GetCollidePlane() : engine::Plane();
}
void RegionManager::ProcessInitData(const RegionModeInitData&) {}
void RegionManager::SetInitialCameraPosition(std::string_view) {}
void RegionManager::RequestBuildingPlacement(const BuildingConfig&, RegionPos, bool) {}
void RegionManager::NotifyGroundObjectTapped(engine::SceneObject&) {}
void RegionManager::CleanupBuildingForBuildMenu(engine::SceneObject&) {}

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
