/*
 * Decides which bubble and timer a building shows, and keeps both placed over it on the screen.
 * MakeState condenses the building data into a small state; a tick compares it with the current
 * one and triggers a new render only if it differs. Render creates the children by name, and the
 * callbacks for changed children then hook up the label and the touch handlers. Positions are
 * refreshed separately from rendering: after an update, on a resize, and in frames in which the
 * camera moves.
 */
#include "client/region/overlay/BuildingOverlay.h"

#include <algorithm>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/units/LocalUnitUtils.h"
#include "client/core/runtime/Time.h"
#include "client/economy/crafting/CraftUtils.h"
#include "client/fx/AudioClick.h"
#include "client/fx/AudioManager.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/BuildingActions.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/data/LocalGateUtils.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/region/overlay/GuitarPick.h"
#include "client/region/RegionManager.h"
#include "client/rules/data/BuildingRows.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/ui/kit/FromScreen.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/input/InputManager.h"
#include "toolkit/input/Listener.h"

using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;

namespace {

// Offsets for the bubble when a harvest is ready, for the bubble in other cases, and for the
// timer.
constexpr engine::Vector3 kHarvesterOffset{0, 3, 0}, kNormalOffset{0, 9, 0}, kTimerOffset{0, -5, 0};

// Damage to either part outranks a finished repair of the other: with the turret ready to repair
// and the village damaged, the result is RepairNeeded.
GuitarPickState GetGatePickState() {
  using Turret = LocalGateUtils::TurretState;
  using Village = LocalGateUtils::VillageState;
  const Turret turret = LocalGateUtils::GetTurretState();
  const Village village = LocalGateUtils::GetVillageState();
  if (turret == Turret::DamagedOrDestroyed || village == Village::Damaged) return GuitarPickState::RepairNeeded;
  if (turret == Turret::ReadyToRepair || village == Village::ReadyToRepair) return GuitarPickState::RepairReady;
  return GuitarPickState::None;
}

// Returns what the building offers or needs, apart from upgrades.
GuitarPickState GetNonUpgradingGuitarPickState(const BuildingData& building) {
  const std::string_view buildingClass = building.Config()->BuildingClass;
  if (buildingClass == BuildingConfig::HARVESTER) {
    return RegionViewUtils::IsHarvestReady(building) ? GuitarPickState::HarvestableReady : GuitarPickState::None;
  }
  // A crafting building without a craft list falls through to the last line and gets None.
  if (buildingClass == BuildingConfig::CRAFTING && building.craftList) {
    const bool isReady = std::ranges::any_of(*building.craftList, [](const CraftData& it) { return it.numReady > 0; });
    return isReady ? GuitarPickState::CraftReady : GuitarPickState::None;
  }
  if (buildingClass == BuildingConfig::HOSPITAL) {
    const bool isNeeded = ClientCommanderUtils::RecoveryBuildingRequiresAttention();
    return isNeeded ? GuitarPickState::RecoveryNeeded : GuitarPickState::None;
  }
  if (buildingClass == BuildingConfig::TRAINING) {
    const bool isReady = LocalUnitUtils::CanUpgradeAnyUnit() || LocalUnitUtils::CanUnlockAnyUnit();
    return isReady ? GuitarPickState::UnitReady : GuitarPickState::None;
  }
  return buildingClass == BuildingConfig::GATE ? GetGatePickState() : GuitarPickState::None;
}

}  // namespace

// ---- State

GuitarPickState BuildingOverlay::GetGuitarPickState(const BuildingData& building) {
  // An upgrade that can be finished for free comes first, then asking for help. If neither
  // applies, an upgrading building still shows its ordinary bubble, for example CraftReady for
  // goods that were finished earlier. A building at level 0 that is not being upgraded shows
  // nothing.
  if (building.IsUpgrading()) {
    if (LocalBuildingUtils::CanFreeRushUpgrade(&building)) return GuitarPickState::BuildingReady;
    if (LocalBuildingUtils::CanAskForHelp(building) &&
        FeatureBlockerManager::Instance().IsElementEnabled(GameElement::HELP)) {
      return GuitarPickState::Help;
    }
  } else if (building.level == 0) {
    return GuitarPickState::None;
  }
  return GetNonUpgradingGuitarPickState(building);
}

// The timer is wanted while the remaining time is zero or more, so it goes away as soon as the
// value turns negative.
BuildingOverlay::State BuildingOverlay::MakeState(const BuildingData& building) {
  return {GetGuitarPickState(building),
          building.IsUpgrading() && LocalBuildingUtils::GetCurrentUpgradeDurationMS(building) >= 0};
}

// The state is computed here because the first Render already reads it.
BuildingOverlay::BuildingOverlay(const Properties& props) {
  state = std::make_shared<const State>(MakeState(*props.buildingData));
}

// Building data can be modified in place, which leaves the pointer equal; the revision reveals
// such changes.
bool BuildingOverlay::ShouldComponentUpdate(const Properties& newProps, const State& newState) {
  return newProps.buildingData != props->buildingData || newProps.revision != props->revision || newState != *state;
}

ElementPtr BuildingOverlay::Render() {
  auto root = GetComponentRoot();
  if (state->wantsTimer) root->Add(Prefab("Timer", "UI/SharedComponents/Timer", GOP(), Flags::LoadPrefabSync));
  if (state->guitarPickState != GuitarPickState::None) {
    root->Add(Prefab("GuitarPickGO", "UI/SharedComponents/GuitarPicks2", GOP(), Flags::LoadPrefabSync));
  }
  return root;
}

void BuildingOverlay::ComponentDidMount() {
  // Must come before UpdateFromProps, which positions the children through uiHelper. The lambda
  // reads cachedWorldPos at each call, so later changes of the position need no new helper.
  uiHelper.emplace(
      *worldCamera, *uiCamera, [this] { return cachedWorldPos; }, refGameObject);
  Listen(NoxTimeManager::Instance().OnHuxTick, &BuildingOverlay::UpdateState);
  Listen(NoxTimeManager::Instance().OnLateUpdate, &BuildingOverlay::Tick);
  Listen(FromScreen::OnResize(), &BuildingOverlay::SetViewElementPositions);
  UpdateFromProps();
}

void BuildingOverlay::ComponentDidUpdate() { UpdateFromProps(); }

// The world position is computed first, since both the depth layer and the placement depend on it.
// A z of 12.7 gives layer -12. UpdateState may set a new state and so lead back here through
// ComponentDidUpdate; that ends once the state no longer differs.
void BuildingOverlay::UpdateFromProps() {
  UpdateWorldPosition();
  if (auto* pick = guitarPickGO ? guitarPickGO->Get<GuitarPick>() : nullptr) {
    pick->SetState(state->guitarPickState, *props->buildingData);
    pick->SetDepthLayer(-static_cast<int>(cachedWorldPos.z));
  }
  SetViewElementPositions();
  UpdateState();
}

// Called once a second, and whenever the building may have changed.
void BuildingOverlay::UpdateState() {
  UpdateTimerLabel();
  // Crafts are brought up to the present before MakeState looks at their numReady.
  CraftUtils::CatchUpToNow(*props->buildingData, Hux::Time::NowMS());
  const State newState = MakeState(*props->buildingData);
  if (newState == *state) return;
  // Dispatched only on the change to BuildingReady, not on every tick. An overlay that is created
  // in that state does not dispatch it.
  if (newState.guitarPickState == GuitarPickState::BuildingReady &&
      state->guitarPickState != GuitarPickState::BuildingReady && NUEStore::Instance().GetState()->NUEEnabled()) {
    Dispatcher::Dispatch(BuildingFreeTimeActivated{});
  }
  SetState(newState);
}

// Runs with null when the timer is removed, which clears the label and turns UpdateTimerLabel into
// a no-op. A new timer gets its text at once instead of at the next tick.
void BuildingOverlay::OnTimerChanged(engine::SceneObject* timer) {
  timerLabel = timer ? timer->Find("timerLabel")->Get<toolkit::Label>() : nullptr;
  if (!timer) return;
  for (const char* name : {"bg", "ClockIcon"}) timer->Find(name)->SetActive(false);
  UpdateTimerLabel();
}

void BuildingOverlay::UpdateTimerLabel() {
  // UpdateState refreshes the label before it recomputes the state, so the remaining time can
  // already be negative here; it is shown as zero.
  if (!timerLabel || !props->buildingData->IsUpgrading()) return;
  timerLabel->SetText(TimeUtils::GameFormatMS(
      std::max<std::int64_t>(0, LocalBuildingUtils::GetCurrentUpgradeDurationMS(*props->buildingData))));
}

// ---- Position

void BuildingOverlay::UpdateWorldPosition() {
  const BuildingConfig& config = *props->buildingData->Config();
  // The low offset applies only while the harvest bubble shows: a harvester that asks for help
  // uses 9 like other buildings, not 3.
  const bool isHarvest = state->guitarPickState == GuitarPickState::HarvestableReady;
  curOffset = isHarvest ? kHarvesterOffset : kNormalOffset;
  const auto locator = LocalBuildingUtils::GetLocatorPosition(config.BuildingType);
  cachedWorldPos = locator ? *locator : RegionViewUtils::MapPositionForBuilding(*props->buildingData);
  // Comes last to override the choice above: a gate's bubble sits exactly on its locator. A gate
  // without a locator keeps the normal offset.
  if (locator && config.BuildingClass == BuildingConfig::GATE) curOffset = engine::Vector3(0);
}

void BuildingOverlay::Tick() {
  const GroundCameraDirector* camera = RegionManager::ActiveCameraDirector();
  // While the camera rests, the children stay where they are, which spares the work for every idle
  // building.
  if (camera && camera->IsMoving()) SetViewElementPositions();
}

void BuildingOverlay::SetViewElementPositions() {
  if (timerGO) uiHelper->SetPosition(*timerGO, kTimerOffset);
  if (!guitarPickGO) return;
  uiHelper->SetPosition(*guitarPickGO, curOffset);
  const auto* pick = guitarPickGO->Get<GuitarPick>();
  // Scaling is optional for each bubble and applies to its ShelfParent, not to the whole object.
  if (!pick || !pick->ScaleWithZoom || !pick->ShelfParent) return;
  uiHelper->SetScale(*pick->ShelfParent, curOffset, pick->CamDistRange.x, pick->CamDistRange.y,
                     pick->ScaleWithZoomRange.x, pick->ScaleWithZoomRange.y, pick->ScaleWithZoomCurve);
}

// ---- Taps on the bubble

void BuildingOverlay::OnGuitarPickChanged(engine::SceneObject* pick) {
  engine::SceneObject* container = pick ? pick->Find("container") : nullptr;
  if (!container) return;
  toolkit::Listener& listener = toolkit::Listener::Get(*container);
  const std::string_view buildingClass = props->buildingData->Config()->BuildingClass;
  if (buildingClass == BuildingConfig::HARVESTER || buildingClass == BuildingConfig::CRAFTING) {
    listener.onPress += {this, &BuildingOverlay::HandlePickPress};  // goods are collected before the finger is lifted
  } else {
    listener.onClick += {this, &BuildingOverlay::HandlePickClick};
  }
  listener.onDragStart += {this, &BuildingOverlay::HandlePickDragStart};
}

void BuildingOverlay::HandlePickPress(engine::SceneObject* obj, bool isDown) {
  // The event also arrives when the finger is lifted; ignoring that keeps one touch from counting
  // twice.
  if (isDown) HandlePickClick(obj);
}

// Lets the player drag the scene although the drag began on the bubble.
void BuildingOverlay::HandlePickDragStart(engine::SceneObject*) {
  if (auto* input = InputManager::Instance()) input->ClearFilter();
}

void BuildingOverlay::HandlePickClick(engine::SceneObject* obj) {
  const std::string& entityId = props->buildingData->entityId;
  if (state->guitarPickState != GuitarPickState::BuildingReady) WylGameplay::AudioManager::Play(AudioCollect::id);
  HandlePickDragStart(obj);
  if (auto* region = RegionManager::Instance(); region && region->RegionMap) region->RegionMap->ActivateTapCooldown();
  if (entityId.empty()) return engine::log::Error("HandlePickClick null entityId obj={}", obj->Name());
  // Stored before the dispatch, so that it is already current when the action is handled.
  DooberManager::LastTappedWorldUiPos = guitarPickGO->Position();
  Dispatcher::Dispatch(BuildingPickClicked{entityId});
}
