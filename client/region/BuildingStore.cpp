/*
 * Holds the buildings of the displayed base together with the ghost and the selection. Handlers
 * copy the current state, change the copy and hand it to SetState. Opening a region subscribes to
 * the BaseManager and fills the list through WithBuildings, which also runs whenever that base is
 * updated; closing the region unsubscribes. The building records are shared with the BaseManager,
 * so they can change without a new state.
 */
#include "client/region/BuildingStore.h"

#include <utility>

#include "client/core/runtime/Time.h"
#include "client/economy/crafting/CraftUtils.h"
#include "client/region/BaseManager.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Find.h"

BuildingStoreState::Building BuildingStoreState::Find(std::string_view entityId) const {
  // The lambda returns a reference, so the search compares the ids without copying a string for
  // each building.
  return engine::Find(
      buildings, entityId, [](const Building& it) -> auto& { return it->entityId; });
}

void BuildingStoreState::ClearGhostState() {
  // The ids are cleared along with the pointer: an empty config id means that there is no ghost,
  // and WithBuildings would look up a remaining entity id again.
  ghostedBuilding = nullptr;
  ghostedBuildingId.clear();
  ghostedBuildingConfigId.clear();
}

BuildingStore::BuildingStore() {
  RegisterHandler(&BuildingStore::HandleBuildingClicked);
  RegisterHandler(&BuildingStore::HandleBuildingPickClicked);
  RegisterHandler(&BuildingStore::HandleShowBuildingUpgradeUI);
  RegisterHandler(&BuildingStore::HandleStartBuildingUpgrade);
  RegisterHandler(&BuildingStore::HandleFinalizeBuildingUpgrade);
  RegisterHandler(&BuildingStore::HandleMoveBuilding);
  RegisterHandler(&BuildingStore::HandleRegionInitialized);
  RegisterHandler(&BuildingStore::HandleRegionShutdown);
  RegisterHandler(&BuildingStore::HandleSetBuildingGhostState);
  RegisterHandler(&BuildingStore::HandleSetBuildingConfigGhostState);
  RegisterHandler(&BuildingStore::HandleSetGhostBuildingPos);
  RegisterHandler(&BuildingStore::HandleSetBuildingSelectState);
  RegisterHandler(&BuildingStore::HandleTurretHealthChanged);
}

BuildingStore::Building BuildingStore::GetBuildingDataByBuildingConfigId(std::string_view configId) const {
  for (const Building& building : GetState()->buildings) {
    if (building->buildingConfigId == configId) return building;
  }
  return nullptr;
}

// ---- The displayed base

void BuildingStore::HandleRegionInitialized(const RegionInitialized& action) {
  HandleRegionShutdown({});  // another base may have been displayed before
  baseId = action.baseId;
  auto* bases = Hux::Zentro::Hub::Find<BaseManager>();
  if (!bases) return;
  // Any earlier subscription was removed above, so the handler is registered only once even if two
  // regions open in succession. It is in place even when the base isn't known yet.
  bases->onBaseUpdated += {this, &BuildingStore::OnBaseUpdated};
  const auto base = bases->GetBase(baseId);
  if (!base) return;
  for (const Building& building : base->buildingData) {
    if (!building->buildingConfigId.empty()) continue;
    // Only logs the building. Whether it is displayed is decided by WithBuildings, which drops
    // buildings without a row in the rules.
    log.Error("buildingData.buildingConfigId == null for uid: {0}", LocalPlayerUtils::uid());
  }
  BuildingStoreState state = WithBuildings(*GetState(), *base);
  // A ghost left from the region displayed before doesn't belong to this base.
  state.ClearGhostState();
  SetState(std::move(state));
}

void BuildingStore::HandleRegionShutdown(const RegionShutdown&) {
  if (auto* bases = Hux::Zentro::Hub::Find<BaseManager>()) {
    bases->onBaseUpdated -= {this, &BuildingStore::OnBaseUpdated};
  }
}

void BuildingStore::OnBaseUpdated(const std::shared_ptr<BaseData>& base) {
  // Updates of the player's other bases are ignored. The ghost survives an update, unlike the
  // opening of a region.
  if (base->baseId == baseId) SetState(WithBuildings(*GetState(), *base));
}

BuildingStoreState BuildingStore::WithBuildings(BuildingStoreState state, const BaseData& base) {
  state.buildings.clear();
  for (const Building& building : base.buildingData) {
    const BuildingConfig* config =
        RulesFacade::Instance().GetBuildingConfig(building->buildingConfigId, /*allowInvalid=*/true);
    if (config && !FeatureKillManager::IsFeatureHidden(*config)) state.buildings.push_back(building);
    // Runs for the buildings left out of the list too, so their crafts also advance.
    CraftUtils::CatchUpToNow(*building, Hux::Time::NowMS());
  }
  // The list may hold the very same pointers as before, so comparing it wouldn't reveal a change
  // inside a record; the number does.
  ++state.revision;
  // Finds the ghosted building again, because the update may have replaced its record.
  if (!state.ghostedBuildingId.empty()) state.ghostedBuilding = state.Find(state.ghostedBuildingId);
  return state;
}

// ---- The ghost, and the building whose window is open

void BuildingStore::HandleSetBuildingGhostState(const SetBuildingGhostState& action) {
  BuildingStoreState state = *GetState();
  state.ClearGhostState();
  // Switching the ghost off and naming an unknown building both end without a ghost. Otherwise the
  // ghost starts where the building stands now.
  if (const Building building = action.isGhosted ? state.Find(action.entityId) : nullptr) {
    state.ghostedBuilding = building;
    state.ghostedBuildingId = building->entityId;
    state.ghostedBuildingConfigId = building->buildingConfigId;
    state.ghostedBuildingPos = building->pos;
  }
  SetState(std::move(state));
}

void BuildingStore::HandleSetBuildingConfigGhostState(const SetBuildingConfigGhostState& action) {
  BuildingStoreState state = *GetState();
  state.ClearGhostState();
  if (action.bGhosted) {
    // The entity id stays empty, which marks the ghost as a new building and keeps WithBuildings
    // from searching for it.
    state.ghostedBuildingConfigId = action.buildingConfigId;
    state.ghostedBuildingPos = action.regionPos;
  }
  SetState(std::move(state));
}

void BuildingStore::HandleSetGhostBuildingPos(const SetGhostBuildingPos& action) {
  // Without a ghost, or if it is already there, the state isn't copied, but the views are still
  // notified.
  if (GetState()->ghostedBuildingConfigId.empty() || GetState()->ghostedBuildingPos == action.pos) return Notify();
  BuildingStoreState state = *GetState();
  state.ghostedBuildingPos = action.pos;
  SetState(std::move(state));
}

void BuildingStore::HandleSetBuildingSelectState(const SetBuildingSelectState& action) {
  BuildingStoreState state = *GetState();
  // There is one selection at a time, so selecting a building replaces the previous one.
  state.selectedBuildingId = action.isSelected ? action.entityId : std::string();
  SetState(std::move(state));
}
