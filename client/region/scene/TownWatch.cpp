/*
 * Counts changes to buildings, inventory, harvests and unlocks, and marks a view dirty. The
 * constructor and destructor share ForEachEvent, so that the same list of events is attached and
 * detached. OnBuildings swaps in the store's new state before it decides how much has changed.
 */
#include "client/region/scene/TownWatch.h"

#include "client/region/harvest/HarvestingManager.h"
#include "client/session/NoxInventoryListener.h"
#include "client/session/PlayerDataManager.h"

TownWatch::TownWatch(ReactiveViewLayer::ViewComponent* view)
    : view_(view), state_(BuildingStore::Instance().GetState()) {
  ForEachEvent([this](auto& event, auto method) { event += {this, method}; });
}

TownWatch::~TownWatch() {
  ForEachEvent([this](auto& event, auto method) { event -= {this, method}; });
}

template <class Do>
void TownWatch::ForEachEvent(const Do& each) {
  each(BuildingStore::Instance().onChanged, &TownWatch::OnBuildings);
  each(WYL::NoxInventoryListener::OnInventoryChange, &TownWatch::OnInventory);
  each(HarvestingManager::Instance().OnHarvest, &TownWatch::OnHarvest);
  if (auto* players = PlayerDataManager::Instance()) each(players->onDoUnlock, &TownWatch::OnUnlock);
}

void TownWatch::OnBuildings() {
  const auto oldState = std::exchange(state_, BuildingStore::Instance().GetState());
  // An unchanged pointer means an edit in place. A new state with the same revision leaves the
  // count alone and redraws only if the ghost's ids or the selection differ.
  if (state_ == oldState || state_->revision != oldState->revision) return MarkChanged();
  const bool isSame = state_->ghostedBuildingConfigId == oldState->ghostedBuildingConfigId &&
                      state_->ghostedBuildingId == oldState->ghostedBuildingId &&
                      state_->selectedBuildingId == oldState->selectedBuildingId;
  if (!isSame && view_) view_->MarkDirty();
}

void TownWatch::MarkChanged() {
  ++revision_;
  if (view_) view_->MarkDirty();
}
