#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/army/select/TargetInfo.h"

// What the player chooses an army for, and what he chooses. A screen that lets him choose says the first three in this
// order. Commanders are named by the rules' rows, decks by their numbers as text.
namespace ArmySelect {

struct SetTargetInfo {
  std::shared_ptr<const TargetInfo> targetInfo;
};
struct SetCommanderList {  // who was chosen before stays chosen, if he is one of them
  std::vector<std::string> commanders;
};
struct SetDeckList {  // the first one is chosen
  std::vector<std::string> decks;
};
struct SetCommander {
  std::string commanderId;  // empty: nobody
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
