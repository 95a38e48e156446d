#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/rules/world/FindCommands.h"
#include "client/ui/view/Store.h"
#include "client/world/data/WorldManager.h"

namespace Finder {

enum class SearchState { Searching, Results, Error };

// A kind of place where there is something to be had. A search on the continent finds those up to RallyHarvestable,
// which have the numbers of WorldShared::SearchResultType; collectors stand in the home base.
enum class TargetType {
  Harvestable,
  Patrol,
  PlayerHarvesting,
  PlayerBase,
  Outpost,
  RallyHarvestable,
  TradingPost,  // this and the next one are at home
  WoodCollector
};

struct SetItemToFind {  // looks for who has it; also a type of harvestables
  std::string itemId;
};
struct FindAllCombats {};  // looks for everybody whom the player can fight
struct GoToTarget {
  TargetType targetType{};
  std::string itemToFind;
};

struct FinderState {
  SearchState searchState = SearchState::Searching;
  std::string itemToFind = {};                                     // empty for all combats, and after an error
  std::vector<WorldShared::WorldSearchResult> searchResults = {};  // as the server has sorted them

  const WorldShared::WorldSearchResult* GetSearchResult(TargetType type) const;  // the first; null without one
};

// What the player has looked for last, and what was found.
class FinderStore : public ReactiveViewLayer::Store<FinderStore, FinderState> {
 public:
  FinderStore();

 private:
  void HandleSetItemToFind(const SetItemToFind& action);
  void HandleFindAllCombats(const FindAllCombats& action);
  void HandleGoToTarget(const GoToTarget& action);

  WorldManager::OnResponse Begin(const std::string& itemId);
  void OnFindTargetsResponse(const WorldManager::Response& response);

  std::uint32_t searches_ = 0;  // only the last one counts
};

}  // namespace Finder
