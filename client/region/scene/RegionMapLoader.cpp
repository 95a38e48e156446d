/*
 * Finds the object under a touch, keeps the time until which taps are to be ignored, and plays an
 * effect for new and finished buildings. The effects are driven by two BaseManager events, to
 * which the component subscribes on creation. The cooldown is only a query:
 * CheckRayCollisionWithGameObject doesn't look at it, so callers must ask IsTapOnCooldown
 * themselves.
 */
#include "client/region/scene/RegionMapLoader.h"

#include "client/assets/BundleManager.h"
#include "client/fx/VFXManager.h"
#include "client/region/BaseManager.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/RegionManager.h"
#include "client/region/scene/CraftEntityInfo.h"
#include "client/rules/data/BuildingRows.h"
#include "client/sdk/hub/Hub.h"
#include "engine/core/Time.h"
#include "engine/physics/Rays.h"

REGISTER_CLASS(RegionMapLoader, engine::Component);

void RegionMapLoader::OnCreate() {
  auto* bases = Hux::Zentro::Hub::Find<BaseManager>();
  if (!bases) return;
  bases->onAddBuilding += {this, &RegionMapLoader::PlayBuildingCelebrationVFX};
  bases->onBuildingFinalized += {this, &RegionMapLoader::PlayBuildingCelebrationVFX};
}

void RegionMapLoader::OnDestroy() {
  // Looks the manager up again, since it may be gone by now. Handlers left behind would call a
  // destroyed component.
  auto* bases = Hux::Zentro::Hub::Find<BaseManager>();
  if (!bases) return;
  bases->onAddBuilding -= {this, &RegionMapLoader::PlayBuildingCelebrationVFX};
  bases->onBuildingFinalized -= {this, &RegionMapLoader::PlayBuildingCelebrationVFX};
}

engine::SceneObject* RegionMapLoader::CheckRayCollisionWithGameObject(engine::Vector2 screenPos) const {
  const GroundCameraDirector* director = RegionManager::ActiveCameraDirector();
  const engine::Camera* camera = director ? director->Camera() : nullptr;
  if (!camera) return nullptr;
  const auto hit = engine::CastRay(camera->ScreenToRay(screenPos), RaycastMaxDistance, layermask);
  return hit ? &hit->collider->Owner() : nullptr;
}

void RegionMapLoader::ActivateTapCooldown() {
  constexpr float kCooldownSeconds = 0.33f;
  // A call at 10 seconds of game time blocks taps until 10.33; a further call restarts the wait.
  m_tapCooldown = engine::time::Game() + kCooldownSeconds;
}

bool RegionMapLoader::IsTapOnCooldown() const { return engine::time::Game() < m_tapCooldown; }

engine::SceneObject* RegionMapLoader::CreateDiorama(const engine::Vector3& pos) {
  const engine::SceneObject* source = BundleManager::Load("bld_tl_diorama_01_pre");
  engine::SceneObject* diorama = source ? source->Instantiate(&Owner()) : nullptr;
  if (!diorama) return nullptr;
  diorama->SetPosition(pos);
  if (const auto* collider = diorama->GetInChildren<engine::BoxCollider>()) {
    // The key goes on the collider's object, as that is what the ray cast returns and where
    // MapObjectTapped starts its search through the children. On the root it could be missed.
    collider->Owner().GetOrAdd<CraftEntityInfo>().EntityKey = "diorama";
  }
  return diorama;
}

void RegionMapLoader::PlayBuildingCelebrationVFX(const std::shared_ptr<BuildingData>& building) {
  constexpr float kScale = 30;
  constexpr int kMaxEffects = 1000;
  const BuildingConfig* config = building->Config();
  // Without a config or a locator, the effect plays at the building's own position.
  const auto locator = config ? LocalBuildingUtils::GetLocatorPosition(config->BuildingType) : std::nullopt;
  VFXManager::CreateFX("vfx_ui_buildingPlacementWorld",
                       locator.value_or(LocalBuildingUtils::GetBuildingPosition(*building)), engine::kNoRotation,
                       engine::Vector3(kScale), {}, kMaxEffects);
}
