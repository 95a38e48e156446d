/*
 * Moves the scenery beside harvesters through its visual states. A huntable starts despawned,
 * spawns from OnUpdate shortly before the next harvest is ready, and plays its hunt when
 * HarvestingManager reports a harvest of its building; the hunt ends by despawning it, which
 * closes the circle. SetState is the hub: it starts the Spawn and Hunt routines that the plant and
 * the creature supply. Objects added for a hunt are kept in a list in the base class until the
 * hunt ends or the scenery is hidden. Fish skip all this and pass their state on to the animator.
 */
#include "client/region/harvest/HarvestSpots.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/core/runtime/Util.h"
#include "client/fx/FadePrefabMaterialComponent.h"
#include "client/fx/VFXManager.h"
#include "client/progression/quests/region/QuestCameraController.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/data/RegionHarvestUtils.h"
#include "client/region/harvest/HarvestingManager.h"
#include "client/region/scene/RegionCameraStore.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/scene/World.h"

REGISTER_CLASS(HarvestViewBehavior, BuildingViewBehaviour);
REGISTER_CLASS(HarvestHuntable, HarvestViewBehavior);
REGISTER_CLASS(HarvestBurnFiber, HarvestHuntable);
REGISTER_CLASS(HarvestTrundler, HarvestHuntable);
REGISTER_CLASS(HarvestFish, HarvestViewBehavior);
REGISTER_CLASS(HarvestArcherController, engine::Component);

using Visual = HuntableVisualState;

// ---- Shared behavior

void HarvestViewBehavior::SetBuildingData(const std::shared_ptr<BuildingData>& building) {
  buildingData = building;
  const BuildingConfig* config = building->Config();
  // A level below 1 is looked up as level 1. Without a building config the pointer stays null, and
  // OnUpdate then leaves a huntable despawned.
  harvesterConfig =
      config ? RulesFacade::Instance().GetHarvesterConfig(config->BuildingType, std::max(1, building->level)) : nullptr;
}

// The object becomes a child of this one and is remembered for ClearLegacyObjs. If no child was
// created, nothing is recorded.
void HarvestViewBehavior::AddTemporaryObject(const Part& prefab, const engine::Quaternion& rotation) {
  engine::SceneObject* added = Hux::Util::AddChild(&Owner(), prefab);
  if (!added) return;
  added->SetLocalRotation(rotation);
  m_gameObjectsInScene.emplace_back(added);
}

void HarvestViewBehavior::ClearLegacyObjs() {
  for (const Part& object : m_gameObjectsInScene) engine::Destroy(object);
  m_gameObjectsInScene.clear();
}

void HarvestViewBehavior::SetAnimatorState(Visual state) {
  static const engine::AnimatorParameter kState = "State";
  // The animator receives the position of the state in the enum, for example 0 for SpawnSequence
  // and 3 for HuntSequence, so reordering the enum changes what the animator sees.
  if (auto* animator = FindAnimator()) animator->SetFloat(kState, static_cast<float>(state));
}

// ---- Huntables

void HarvestHuntable::OnCreate() {
  // These subscriptions last from creation to destruction, not just while the object is visible,
  // so OnHarvest has to check for itself whether it is active.
  HarvestingManager::Instance().OnHarvest += {this, &HarvestHuntable::OnHarvest};
  LocalBuildingUtils::OnGiveHuntableCameraFocus += {this, &HarvestHuntable::OnGiveCameraFocus};
  LocalBuildingUtils::OnReleaseHuntableCameraFocus += {this, &HarvestHuntable::OnReleaseCameraFocus};
}

void HarvestHuntable::OnDestroy() {
  HarvestingManager::Instance().OnHarvest -= {this, &HarvestHuntable::OnHarvest};
  LocalBuildingUtils::OnGiveHuntableCameraFocus -= {this, &HarvestHuntable::OnGiveCameraFocus};
  LocalBuildingUtils::OnReleaseHuntableCameraFocus -= {this, &HarvestHuntable::OnReleaseCameraFocus};
  ClearLegacyObjs();
}

// Hiding the building stops the routine of a hunt, so this ends the hunt.
void HarvestHuntable::OnDisable() {
  ClearLegacyObjs();
  // This also cuts short a Spawn that is still running. Once the model is shown again, OnUpdate
  // works out the respawn time anew and spawns the scenery if that time has passed.
  SetState(Visual::DespawnSequence);
}

void HarvestHuntable::OnUpdate() {
  if (state != Visual::DespawnSequence || !buildingData || !harvesterConfig) return;
  if (!respawnTime) {
    // Computed once per absence and then kept. With a harvest ready at 100000 ms and a
    // RespawnDelay of 2, the scenery returns on the first update after 98000 ms.
    respawnTime = RegionHarvestUtils::GetPickReadyTime(buildingData.get(), harvesterConfig) -
                  static_cast<std::int64_t>(RespawnDelay() * 1000);
  }
  if (Hux::Time::NowMS() > *respawnTime) SetState(Visual::SpawnSequence);
}

// Repeating the current state does nothing, so a running routine is not restarted. Idle, Ready and
// Selected are merely recorded; while one of them is set, OnUpdate does not respawn the scenery.
void HarvestHuntable::SetState(Visual newState) {
  if (state == newState) return;
  state = newState;
  if (newState == Visual::SpawnSequence || newState == Visual::HuntSequence) {
    // A hunt may begin while Spawn is still waiting. Without this, the old routine would carry on
    // and, for a creature, show the model in the middle of the hunt.
    StopAllRoutines();
    StartRoutine(newState == Visual::SpawnSequence ? Spawn() : Hunt());
  } else if (newState == Visual::DespawnSequence) {
    // Forces OnUpdate to read the ready time again, since the harvest has usually changed it.
    respawnTime = {};
    Despawn();
  }
}

void HarvestHuntable::OnHarvest(const std::shared_ptr<BuildingData>& harvested) {
  // Compares ids, not pointers, because the record of a building can be replaced by a new object.
  if (IsActiveAndEnabled() && buildingData && harvested->entityId == buildingData->entityId) {
    SetState(Visual::HuntSequence);
  }
}

bool HarvestHuntable::IsIn(const std::string& areaId) const {
  const BuildingConfig* config = buildingData ? buildingData->Config() : nullptr;
  return config && areaId == std::string_view(config->BuildingType);
}

void HarvestHuntable::OnGiveCameraFocus(const std::string& areaId) {
  if (!IsIn(areaId)) return;
  ReactiveViewLayer::Dispatcher::Dispatch(SetRegionCameraMode{RegionCameraMode::ZoomedIn, Owner().InstanceId()});
  focusKey = QuestCameraController::Focus(areaId, &Owner());
}

void HarvestHuntable::OnReleaseCameraFocus(const std::string& areaId) {
  // The exchange empties focusKey while handing the key over, so a later release cannot pass the
  // same key again.
  if (IsIn(areaId)) QuestCameraController::Release(std::exchange(focusKey, {}), /*returnToPreviousLookAt=*/false);
}

// ---- Plants

void HarvestBurnFiber::OnStart() {
  engine::SceneObject* parent = Owner().Parent();
  // The first plant to start creates the stump under the common parent; its siblings find it by
  // name and add none. This relies on copies being named after their prefab with "(Clone)"
  // appended.
  if (parent && BurnFiberBasePrefab && !parent->Find(BurnFiberBasePrefab->Name() + "(Clone)")) {
    BurnFiberBasePrefab->Instantiate(Owner().Position(), Owner().Rotation(), parent);
  }
  // Must still run: it leaves the initial SpawnSequence state, without which the later change to
  // that state would be ignored.
  HarvestHuntable::OnStart();
}

engine::Routine HarvestBurnFiber::Spawn() {
  SetAnimatorState(Visual::SpawnSequence);
  // Makes this function a coroutine although it has nothing to wait for.
  co_return;
}

engine::Routine HarvestBurnFiber::Hunt() {
  engine::log::Info("Hunting burnfiber");
  AddTemporaryObject(WalkerGatherPrefab);
  SetAnimatorState(Visual::HuntSequence);
  co_await engine::Seconds(k_HuntAnimTime);
  ClearLegacyObjs();
  SetState(Visual::DespawnSequence);
}

void HarvestBurnFiber::OnTreeFall() {
  if (WoodDebrisVFX) {
    VFXManager::CreateFX(WoodDebrisVFX.Get(), Owner().Position(), engine::kNoRotation, engine::Vector3(1), "TestBurn",
                         1);
  }
}

// ---- Creatures

void HarvestTrundler::Show(bool isVisible) {
  for (const Part& part : {TrundlerShadow, TrundlerModel}) {
    if (part) part->SetActive(isVisible);
  }
}

// Also runs at the start, so a creature stays hidden until its first Spawn. Resetting the fade
// lets it return fully visible.
void HarvestTrundler::Despawn() {
  Show(false);
  if (auto* fade = Owner().Get<FadeMaterialComponent>()) fade->Reset();
  if (Arrow) Arrow->SetActive(false);
}

engine::Routine HarvestTrundler::Spawn() {
  if (Arrow) Arrow->SetActive(false);
  SetAnimatorState(Visual::SpawnSequence);
  // The animator gets a head start of 0.8 seconds before the model appears.
  co_await engine::Seconds(0.8f);
  Show(true);
}

engine::Routine HarvestTrundler::Hunt() {
  AddTemporaryObject(ArrowPrefab, engine::AngleAxis(180, {0, 1, 0}));
  co_await engine::Seconds(ArrowDelay);
  if (Arrow) Arrow->SetActive(true);
  SetAnimatorState(Visual::HuntSequence);
  // Makes arrow, pause and fade fill k_HuntAnimTime exactly. With the defaults the arrow hits
  // after 1 second, the fade begins after 7 and ends after 8. ArrowDelay and FadeTime together
  // must not exceed 8, or the delay turns negative.
  const float delay = k_HuntAnimTime - ArrowDelay - FadeTime;
  Owner().GetOrAdd<FadeMaterialComponent>().StartFade(FadeTime, delay);
  AddTemporaryObject(ArcherPrefab);  // added last, because the fade removes the shadows of everything that is there
  co_await engine::Seconds(FadeTime + delay);
  ClearLegacyObjs();
  SetState(Visual::DespawnSequence);
}

// ---- Fish and archers

void HarvestFish::SetState(Visual newState) {
  // Selected is dropped before it is stored, so State() keeps the previous value.
  if (state == newState || newState == Visual::Selected) return;
  state = newState;
  SetAnimatorState(newState);
  if (newState == Visual::SpawnSequence) Owner().SetActive(true);
}

void HarvestArcherController::SetAnimStatus(int status) {
  static const engine::AnimatorParameter kStatus = "Status";
  if (m_archerAnimator) m_archerAnimator->SetFloat(kStatus, static_cast<float>(status));
}

void HarvestArcherController::Rotate(const engine::Vector3& degrees) {
  if (engine::SceneObject* rotator = ArcherRotator()) {
    // Multiplying on the right turns the archer about its own axes, on top of its present
    // rotation: two calls of 45 degrees about one axis add up to 90.
    rotator->SetLocalRotation(rotator->LocalRotation() * engine::FromEuler(degrees));
  }
}
