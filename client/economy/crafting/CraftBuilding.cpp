/*
 * Brings a building's craft queue up to date on each tick and switches the model between working
 * and idle when the first order comes or the last one ends. New building data triggers the same
 * check at once. The toggles call UpdateState directly and leave the stored state alone, so they
 * change only what is seen.
 */
#include "client/economy/crafting/CraftBuilding.h"

#include <utility>

#include "client/core/runtime/Time.h"
#include "client/economy/crafting/CraftUtils.h"
#include "client/fx/ObjectSets.h"
#include "client/session/NoxTimeManager.h"
#include "engine/core/SetIfChanged.h"
#include "engine/gui/DevMenu.h"
#include "engine/scene/World.h"

REGISTER_CLASS(CraftBuilding, BuildingViewBehaviour);
REGISTER_CLASS(CraftBuildingActiveToggle, engine::Component);
REGISTER_CLASS(CraftBuildingAnimationController, engine::Component);

// OnDestroy must remove this same handler, or the tick would call a destroyed object.
void CraftBuilding::OnCreate() { NoxTimeManager::Instance().OnHuxTick += {this, &CraftBuilding::OncePerSecond}; }
void CraftBuilding::OnDestroy() { NoxTimeManager::Instance().OnHuxTick -= {this, &CraftBuilding::OncePerSecond}; }

void CraftBuilding::SetBuildingData(const std::shared_ptr<BuildingData>& newBuildingData) {
  buildingData = newBuildingData;
  OncePerSecond();
}

void CraftBuilding::OncePerSecond() {
  if (!buildingData) return;
  // Catches up before counting, so that the count is that of the present moment.
  CraftUtils::CatchUpToNow(*buildingData, Hux::Time::NowMS());
  const State newState = CraftUtils::GetNumPending(*buildingData) < 1 ? State::Inactive : State::Active;
  // Touches the model only on a change, so a look forced by the toggles lasts until the real state
  // next changes.
  if (engine::SetIfChanged(state, newState)) UpdateState(state);
}

void CraftBuilding::UpdateState(State newState) {
  if (ActiveStateGO) ActiveStateGO->SetActive(newState == State::Active);
  if (InactiveStateGO) InactiveStateGO->SetActive(newState == State::Inactive);
  std::vector<HelperObjectToggler*> workers;
  // Includes inactive children, so that workers under a state object that is switched off have the
  // right setting when it shows again.
  Owner().GetAllInChildren(workers, engine::Inactive::Included);
  for (auto* worker : workers) worker->SetCraftingEnabled(newState == State::Active);
}

// Shows all crafting buildings as working or idle, whatever their real state.
static void ShowWorkshops(bool isActive) {
  for (CraftBuilding* building : engine::World::Instance().FindComponents<CraftBuilding>()) {
    building->UpdateState(isActive ? CraftBuilding::State::Active : CraftBuilding::State::Inactive);
  }
}

// Shows the old value of the flag and then flips it: starting from false, the first call shows
// idle and the second working.
void CraftBuildingActiveToggle::Toggle() { ShowWorkshops(std::exchange(isActive, !isActive)); }

static void ToggleWorkshops() {
  static bool isActive = false;
  ShowWorkshops(std::exchange(isActive, !isActive));
}
static const engine::DevMenu workshops("Town/Workshops at rest or at work", &ToggleWorkshops);
