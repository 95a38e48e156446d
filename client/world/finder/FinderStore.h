#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/rules/world/FindCommands.h"
#include "client/ui/view/Store.h"
#include "client/world/data/WorldManager.h"

namespace Finder {

enum class SearchState { Searching, Results, Error };

// The kinds of places where the player can get something. A search on the continent finds the kinds up to
// RallyHarvestable, which have the same values as in WorldShared::SearchResultType.
enum class TargetType {
  Harvestable,
  Patrol,
  PlayerHarvesting,
  PlayerBase,
  Outpost,
  RallyHarvestable,
  TradingPost,    // in the home base
  WoodCollector,  // in the home base
  Count
};

struct SetItemToFind {  // searches for an item, or for a type of harvestable
  std::string itemId;
};
struct FindAllCombats {};  // searches for all opponents that the player can fight
struct FindNextTarget {    // has no effect
  TargetType targetType{};
};
struct GoToTarget {
  TargetType targetType{};
  std::string itemToFind;
};

struct FinderState {
  SearchState searchState = SearchState::Searching;
  std::string itemToFind = {};                                     // empty for all combats, and after an error
  std::vector<WorldShared::WorldSearchResult> searchResults = {};  // in the server's order

  const WorldShared::WorldSearchResult* GetSearchResult(TargetType type) const;  // first result of this type, or null
};

// The player's last search, and its results.
class FinderStore : public ReactiveViewLayer::Store<FinderStore, FinderState> {
 public:
  FinderStore();

 private:
  void HandleSetItemToFind(const SetItemToFind& action);
  void HandleFindAllCombats(const FindAllCombats& action);
  void HandleFindNextTarget(const FindNextTarget&) {}
  void HandleGoToTarget(const GoToTarget& action);

  WorldManager::OnResponse BeginSearch(const std::string& itemId);
  void OnFindTargetsResponse(const WorldManager::Response& response);

  std::uint32_t searches_ = 0;  // number of searches so far; only responses to the last one are used
};

}  // namespace Finder
