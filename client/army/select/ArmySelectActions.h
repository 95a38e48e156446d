#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/army/select/TargetInfo.h"

// Actions for selecting an army: the target, and what the player selects. A screen dispatches SetTargetInfo,
// SetCommanderList and SetDeckList, in this order. Commanders are identified by their ids in the rules, decks by their
// index as a string.
namespace ArmySelect {

struct SetTargetInfo {
  std::shared_ptr<const TargetInfo> targetInfo;
};
struct SetCommanderList {  // keeps the selected commander if they are in the list
  std::vector<std::string> commanders;
};
struct SetDeckList {  // selects the first deck
  std::vector<std::string> decks;
};
struct SetCommander {
  std::string commanderId;  // empty: none
};
struct SetDeck {
  std::string deckId;
};
struct NextCommander {};
struct PrevCommander {};
struct NextDeck {};
struct PrevDeck {};
struct SetCommanderSelectMode {
  CommanderSelectMode mode = CommanderSelectMode::Portrait;
};
struct UpdateCommanderList {};
struct TryToHealCommander {
  std::string commanderId;
  TargetType targetType = TargetType::Invalid;
};

}  // namespace ArmySelect
