/*
 * Runs the finder's searches and leads the player to a chosen place. A search action resets the
 * state through BeginSearch, sends a request through WorldManager, and ends in
 * OnFindTargetsResponse with either results or an error. SetState gets a whole new state each
 * time, so fields that are left out return to their defaults. GoToTarget later reads the position
 * from the results held at that moment.
 */
#include "client/world/finder/FinderStore.h"

#include "client/progression/tours/LocationInfo.h"
#include "client/progression/tours/TourManager.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/BuildingRows.h"
#include "client/sdk/hub/Hub.h"
#include "client/world/finder/FinderUtils.h"
#include "client/world/finder/LocateUtils.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

namespace Finder {

// The cast relies on both enums having equal values up to RallyHarvestable. The pointer leads into
// this state's own vector, so it must not be kept longer than the state.
const WorldShared::WorldSearchResult* FinderState::GetSearchResult(TargetType type) const {
  return engine::Find(searchResults, static_cast<WorldShared::SearchResultType>(type),
                      &WorldShared::WorldSearchResult::targetType);
}

FinderStore::FinderStore() {
  RegisterHandler(&FinderStore::HandleSetItemToFind);
  RegisterHandler(&FinderStore::HandleFindAllCombats);
  RegisterHandler(&FinderStore::HandleFindNextTarget);
  RegisterHandler(&FinderStore::HandleGoToTarget);
}

// ---- Searching

WorldManager::OnResponse FinderStore::BeginSearch(const std::string& itemId) {
  SetState({.itemToFind = itemId});
  // Each callback remembers the number of its search. If search 2 starts while search 1 is
  // pending, searches_ is 2, and the response that carries 1 is dropped.
  return [this, search = ++searches_](const WorldManager::Response& response) {
    if (search == searches_) OnFindTargetsResponse(response);
  };
}

static float AttackPower() { return static_cast<float>(LocateUtils::GuessPower()); }

void FinderStore::HandleSetItemToFind(const SetItemToFind& action) {
  // BeginSearch comes before the request, so that the state is already Searching when a response
  // arrives.
  const auto onFound = BeginSearch(action.itemId);
  auto* world = Hux::Zentro::Hub::Find<WorldManager>();
  if (world) world->FindTargets(world->CID, action.itemId, AttackPower(), onFound);
}

void FinderStore::HandleFindAllCombats(const FindAllCombats&) {
  const auto onFound = BeginSearch({});
  auto* world = Hux::Zentro::Hub::Find<WorldManager>();
  if (world) world->FindAllCombats(world->CID, AttackPower(), onFound);
}

void FinderStore::OnFindTargetsResponse(const WorldManager::Response& response) {
  // The cast gives null for an empty response as well as for one of another type, so both end as
  // Error.
  const auto* found = dynamic_cast<const WorldShared::FindTargetsResponse*>(response.get());
  if (!found) return SetState({.searchState = SearchState::Error});
  SetState({SearchState::Results, GetState()->itemToFind, found->searchResults});
}

// ---- Going there

void FinderStore::HandleGoToTarget(const GoToTarget& action) {
  // The two kinds in the home base have no search result and must be handled before the lookup
  // below.
  if (action.targetType == TargetType::TradingPost) {
    HomeMapController::RegionFindItem(BuildingConfig::ORDER, "RequiredBuildingClass");
    return;
  }
  if (action.targetType == TargetType::WoodCollector) {
    const BuildingConfig* collector = FinderUtils::GetFirstCollectorGrantingItem(action.itemToFind);
    if (collector) HomeMapController::RegionFindItem(collector->BuildingType, "RequiredBuildingType");
    return;
  }
  // RallyHarvestable is 5, and 6 and 7 were handled above, so among the named values only Count,
  // 8, gets here.
  if (action.targetType > TargetType::RallyHarvestable) {
    return engine::log::Error("HandleGoToTarget Unhandled TargetType: {}", engine::EnumName(action.targetType));
  }
  const auto* found = GetState()->GetSearchResult(action.targetType);
  if (!found || found->hexPos == HexPos::Invalid) return;
  LocationInfo location;
  location.itemType = LocationInfo::ItemType::WorldPos;
  location.instance = found->hexPos;
  TourManager::Instance().GoThere(location);
}

}  // namespace Finder
